#pragma once

#include "core/tdm.h"
#include "rules/accounts/repayment.h"

// Of a repayment that is stored, the way bills are printed here.
void PrintRepaymentReceipt(tdm &dm, const Repayment &repayment);
