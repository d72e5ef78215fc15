#pragma once

#include "core/tdm.h"
#include "rules/accounts/repayment.h"

// Lowers the debts, books on the member's account and writes c_hyfk and c_hyfkmx: all of it, or it throws.
// The repayment gets its final number, its time, its points and the member's account as it is then.
void StoreRepayment(tdm &dm, Repayment &repayment);
