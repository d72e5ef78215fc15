/*
 * Puts a finished shift on paper for the two employees who hand over. The same Shift goes either
 * into named values for a report template or line by line onto a PlainSlip. Both ways walk the
 * tenders table, so the sums of the ways to pay come from one list and in one order. Only the text
 * slip looks up the house's own names for them.
 */
#include "rules/receipts/handover_sheet.h"

#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "core/station_settings.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/receipts/house_values.h"
#include "rules/receipts/plain_slip.h"

namespace {

// One way to pay, with its label on the text slip and its key among the template's values.
struct TenderNames {
    Tender tender;
    const char *onSlip, *inTemplate;
};
// The labels on the slip carry their own leading spaces, so that each is 13 GBK bytes wide and the
// colons stand below each other: 4 spaces, 8 bytes of Chinese and the colon for cash. A new row
// needs the same width. The order here is the order on the slip.
constexpr TenderNames tenders[] = {
    {Tender::Cash, "    现金收入:", "现金"},       {Tender::StoredValue, "  储值卡收入:", "储值卡"},
    {Tender::BankCard, "  银行卡收入:", "银行卡"}, {Tender::Voucher, "  代金券收入:", "代金券"},
    {Tender::Other1, "   其它收入1:", "其它1"},    {Tender::Other2, "   其它收入2:", "其它2"},
};

ReportData TemplateOf(const Shift &shift)
{
    ReportData data{"onduty.rgf",
                    {{"当班员工", shift.giver},
                     {"接班员工", shift.receiver},
                     {"当班开始", shift.start},
                     {"当班结束", shift.end},
                     {"打印时间", MinuteText()},
                     {"前班结余", shift.carried.Text()},
                     {"营业总金额", shift.Total().Text()},
                     {"宾客预付款", shift.takings.deposits.Text()},
                     {"挂账金额", shift.takings.charged.Text()},
                     {"开发票金额", shift.takings.invoiced.Text()},
                     {"发放代金券", shift.takings.vouchersHanded.Text()},
                     {"交接总金额", shift.HandedOver().Text()},
                     {"上交营业款", shift.handedUp.Text()},
                     {"下放备用金", shift.floatLeft.Text()},
                     {"交班备注", shift.note}}};
    for (const TenderNames &names : tenders) data.values[names.inTemplate] = shift.takings.By(names.tender).Text();
    return data;
}

// A way to pay that the house has given a name of its own goes by that.
QString LabelOf(const TenderNames &names, const QStringList &houseNames)
{
    // The width of the labels in the table. An own name of two Chinese characters makes 4 + 5 = 9
    // bytes with its ending, so it gets four spaces in front.
    constexpr int width = 13;
    // The list is indexed by the value of the Tender, and that before the test below, so it needs
    // an entry for cash and cards too, though their names aren't used.
    const QString &own = houseNames[int(names.tender)];
    // This relies on the order of the enum: whatever stands from Other1 onwards may take a name of
    // the house.
    const bool isNamed = names.tender >= Tender::Other1 && HasOwnName(own);
    return isNamed ? PadLeft(own + "收入:", width) : names.onSlip;
}

void PrintAsText(tdm &dm, const Shift &shift)
{
    const auto heading = [](const QString &text) {
        // More dashes than needed are added, then cut at the width: 10 dashes, 8 bytes of text and
        // 14 of the 32 dashes make a full line.
        return FitWidth(QString(10, '-') + text + QString(PlainSlip::width, '-'), PlainSlip::width);
    };
    PlainSlip slip;
    slip.Line(PadCenter("交班清单", PlainSlip::width)).Line();
    slip.Fitted("当班开始:" + shift.start);
    slip.Fitted("当班结束:" + shift.end);
    slip.Fitted(heading("营业情况"));
    slip.Fitted("前班结余:" + shift.carried.Text());
    slip.Fitted("营业款总金额:" + shift.Total().Text());
    const QStringList houseNames = PaymentMethods::Names(dm.db);
    for (const TenderNames &names : tenders)
        slip.Fitted(LabelOf(names, houseNames) + shift.takings.By(names.tender).Text());
    if (shift.takings.deposits != Money{})
        slip.Fitted("  宾客预付款:" + shift.takings.deposits.Text()); // it is in the total
    slip.Line();
    slip.Fitted("挂账总金额:" + shift.takings.charged.Text());
    slip.Fitted("开发票金额:" + shift.takings.invoiced.Text());
    slip.Fitted("发放代金券:" + shift.takings.vouchersHanded.Text());
    slip.Fitted(heading("交接情况"));
    slip.Fitted("交接总金额:" + shift.HandedOver().Text());
    slip.Fitted("上交营业款:" + shift.handedUp.Text());
    slip.Fitted("下放备用金:" + shift.floatLeft.Text());
    slip.Fitted("当班员工:" + shift.giver);
    slip.Fitted("接班员工:" + shift.receiver);
    if (!shift.note.isEmpty()) slip.Fitted("交接备注:" + shift.note);
    slip.Line().Line("接班人签字:");
    slip.Print(dm.printer, "duty_pos");
}

} // namespace

void PrintHandoverReport(tdm &dm, const Shift &shift)
{
    // Whatever isn't Template prints as text, ReceiptWay::None included: a station that prints no
    // bills still gets its handover slip.
    if (PrinterIni::receiptWay.In(dm.printer) == ReceiptWay::Template)
        dm.prompts.ShowReport(TemplateOf(shift), ReportOutput::Preview);
    else PrintAsText(dm, shift);
}
