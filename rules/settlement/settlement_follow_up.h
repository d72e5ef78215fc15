#pragma once

#include "core/tdm.h"
#include "rules/settlement/settlement.h"

// What follows a settlement that is stored: these steps in turn, then the member's SMS.
// None of them undoes the settlement or keeps the others from happening; the operator hears of their problems last.
void FollowSettlement(tdm &dm, const Settlement &settled, const std::vector<std::function<void()>> &steps);
