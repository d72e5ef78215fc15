#pragma once

#include "core/tdm.h"
#include "rules/settlement/settlement.h"

// Guests' bills on paper, in the station's ReceiptWay. Where it prints none, who asks for one is told so.
// What the guests of an open bill have had so far; while they settle, with the prices on the screen.
void PrintConsumptionList(tdm &dm, const QString &bill);
void PrintConsumptionList(tdm &dm, const Settlement &settlement);
void PrintSettledBill(tdm &dm, const QString &settlement);   // by its number, right after the commit
void ReprintSettledBill(tdm &dm, const QString &settlement); // the same later; it says that it is a copy
