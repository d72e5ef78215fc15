#pragma once

#include "core/tdm.h"
#include "rules/receipts/bill_lines.h"
#include "rules/settlement/settlement.h"

// A guest's bill on the receipt printer, by the number of the open bill or of the settlement.
void PrintSettlementText(tdm &dm, BillKind kind, const QString &number, Copy copy = Copy::First);
// What is being settled, with the prices on the screen.
void PrintSettlementText(tdm &dm, const Settlement &settlement);
