#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"
#include "rules/settlement/settlement.h"

// The consumption list as the two big screens print it, each under its own right.
void PrintOrderList(tdm &dm, const PendingOrder &order); // what is saved of it; asks first when it was changed since
void PrintSettlementList(tdm &dm, const Settlement &settlement);
