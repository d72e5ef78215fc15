#pragma once

#include "ui/forms/money_edit.h"

// A member price that is left at 0 gives the dish away, and one that is forgotten goes on when the dish gets dearer:
// it follows the standard price until another one is typed.
void ProposeMemberPrice(MoneyEdit &price, MoneyEdit &memberPrice);
