#include "rules/receipts/print_bill.h"

#include "rules/receipts/bill_receipt.h"
#include "rules/receipts/report_template.h"

namespace {

template <class... Bill> void Print(tdm &dm, const Bill &...bill)
{
    const int way = dm.printer.Number("one", "printtype");
    if (way == 1) PrintSettlementText(dm, bill...);
    if (way == 2) SayTemplateIsMissing(dm, "settlement.rgf");
}

} // namespace

void PrintConsumptionList(tdm &dm, const QString &bill) { Print(dm, BillKind::Open, bill); }

void PrintConsumptionList(tdm &dm, const Settlement &settlement) { Print(dm, settlement); }

void ReprintSettledBill(tdm &dm, const QString &settlement) { Print(dm, BillKind::Settled, settlement.trimmed()); }
