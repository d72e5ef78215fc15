#include "rules/receipts/print_bill.h"

#include "core/station_settings.h"
#include "core/system_log.h"
#include "rules/receipts/bill_receipt.h"
#include "rules/receipts/bill_template.h"
#include "rules/tables/open_bills.h"

namespace {

template <class... Bill> void Print(tdm &dm, const Bill &...bill)
{
    const ReceiptWay way = PrinterIni::receiptWay.In(dm.printer);
    if (way == ReceiptWay::None)
        throw Error("没有打印：这台电脑不使用账单打印功能。<br>请先在“前台设置”中选择“打印方式设置”！");
    if (way == ReceiptWay::Text) PrintSettlementText(dm, bill...);
    if (way == ReceiptWay::Template) PrintSettlementByTemplate(dm, bill...);
}

// A station may do without a receipt printer. Whoever works there hears of it with his first bill, not with each one.
bool KnowsOfNoPrinter(tdm &dm)
{
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::Text ||
        !PrinterIni::receiptPrinter.In(dm.printer).trimmed().isEmpty())
        return false;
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
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::None && !KnowsOfNoPrinter(dm))
        Print(dm, BillKind::Settled, settlement.trimmed(), Copy::First);
}

void ReprintSettledBill(tdm &dm, const QString &settlement)
{
    const QString number = settlement.trimmed();
    Print(dm, BillKind::Settled, number, Copy::Reprint);
    if (const auto bill = dm.db.First(
            "select bkjz_ctmclb, bkjz_ssje + bkjz_yjje as paid from c_bkjz where bkjz_bh = $1", number))
        WriteSystemLog("补打账单", // other guests could be asked to pay it
                       "结账单：" + number + "，餐台：" + bill->Trimmed("bkjz_ctmclb") + "，实收：" +
                           bill->Amount("paid").Text() + "元",
                       "账单管理");
}
