#pragma once

#include "core/report_data.h"
#include "rules/receipts/bill_receipt.h"

inline const QString billTemplate = "settlement.rgf";

// How bills are printed by their template: switches of printer.ini [one].
namespace BillTemplateKey {
inline const QString PreviewsList = "viewlist", PreviewsBill = "viewbill", MarksReturns = "viewfoodback",
                     InOrderOfTime = "viewbillorder";
}

// A guest's bill on an ordinary printer, by the number of the open bill or of the settlement.
void PrintSettlementByTemplate(tdm &dm, BillKind kind, const QString &number, Copy copy = Copy::First);
// What is being settled, with the prices on the screen.
void PrintSettlementByTemplate(tdm &dm, const Settlement &settlement);
// A settled bill in the preview, however bills are printed here. What is printed from there is marked as a copy.
void ViewSettledBill(tdm &dm, const QString &number);
