/*
 * Decides whether and how a bill is printed, and leaves the layout to the text or the template
 * printing. Whoever asks for a list or a reprint gets an error if the station prints no bills.
 * After a settlement the same case is passed over quietly, as printing there comes unasked.
 */
#include "rules/receipts/print_bill.h"

#include "core/station_settings.h"
#include "rules/front_profile.h"
#include "rules/receipts/bill_receipt.h"
#include "rules/receipts/bill_template.h"
#include "rules/tables/open_bills.h"

namespace {

// The arguments go on unchanged, and their types choose the overload: a Settlement alone, or a
// BillKind with a number and perhaps a Copy.
template <class... Bill> void Print(tdm &dm, const Bill &...bill)
{
    const ReceiptWay way = PrinterIni::receiptWay.In(dm.printer);
    if (way == ReceiptWay::None)
        throw Error("没有打印：这台电脑不使用账单打印功能。<br>请先在" + ThisFront().printerSetup +
                    "中选择“打印方式设置”！");
    if (way == ReceiptWay::Text) PrintSettlementText(dm, bill...);
    if (way == ReceiptWay::Template) PrintSettlementByTemplate(dm, bill...);
}

// A station may do without a receipt printer. Whoever works there hears of it with his first bill, not with each one.
bool KnowsOfNoPrinter(tdm &dm)
{
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::Text ||
        !PrinterIni::receiptPrinter.In(dm.printer).trimmed().isEmpty())
        return false;
    // The exchange notes the current operator and returns the one noted before. His first bill
    // finds another id, so it is printed and he hears of the missing printer; his second finds his
    // own and is skipped. A change of operator starts this again.
    return std::exchange(dm.login.ToldOfNoPrinter, dm.login.OperatorId) == dm.login.OperatorId;
}

} // namespace

void PrintConsumptionList(tdm &dm, const QString &bill)
{
    if (!OpenBills(dm.db).Find(bill)) throw Error("该账单已经结账或取消，不能打印消费清单！");
    Print(dm, BillKind::Open, bill);
}

void PrintConsumptionList(tdm &dm, const Settlement &settlement) { Print(dm, settlement); }

void PrintSettledBill(tdm &dm, const QString &settlement)
{
    // ReceiptWay::None is tested first, since Print would throw on it.
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::None && !KnowsOfNoPrinter(dm))
        Print(dm, BillKind::Settled, settlement.trimmed(), Copy::First);
}

void ReprintSettledBill(tdm &dm, const QString &settlement)
{
    const QString number = settlement.trimmed();
    Print(dm, BillKind::Settled, number, Copy::Reprint);
    // Logged after printing, so a Print that throws leaves no entry.
    LogCopy(dm.db, number);
}
