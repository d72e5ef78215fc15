/*
 * Prints the receipt of a repayment either as a plain text slip or on the template payment.rgf,
 * depending on the station's printer settings. PrintRepaymentReceipt chooses the way. PrintAsText
 * leaves out what is zero or empty, whereas TemplateOf gives the template a value for each of its
 * names.
 */
#include "rules/receipts/repayment_receipt.h"

#include "core/gbk_text.h"
#include "core/station_settings.h"
#include "rules/receipts/plain_slip.h"

namespace {

const QByteArray partialCut = "\x1D\x56\x01"; // as EscPos::Cut, with the byte 1 for the digit

ReportData TemplateOf(const Repayment &repayment, const QString &cashier)
{
    ReportData data{"payment.rgf",
                    {{"回款单号", repayment.number},
                     {"回款日期", repayment.time},
                     {"挂账总额", repayment.Owed().Text()},
                     {"免单金额", repayment.waiver.amount.Text()},
                     {"应收金额", repayment.Due().Text()},
                     {"实收金额", repayment.Paid().Text()},
                     {"支付总额", repayment.Tendered().Text()},
                     {"找零", repayment.Change().Text()},
                     {"会员卡号", repayment.cardNumber},
                     {"会员姓名", repayment.name},
                     {"会员本次积分", repayment.points.Text()},
                     {"会员总积分", repayment.account.points.Text()},
                     {"备注", repayment.note},
                     {"操作员", cashier}}};
    // `tenderNames` and `repayment.tenders` run in parallel, so the position of a tender gives its
    // name in the template. Tenders of zero are passed too.
    for (size_t way = 0; way < repayment.tenders.size(); ++way)
        data.values[tenderNames[qsizetype(way)]] = repayment.tenders[way].amount.Text();
    return data;
}

// Builds the slip from top to bottom and sends it at the end with its own cut command. The ways of
// paying, the change, the waiver, the member's lines and the note appear only if there is
// something to say.
void PrintAsText(const Settings &printer, const Repayment &repayment)
{
    const QString rule(PlainSlip::width, '-');
    const Money waived = repayment.waiver.amount;
    PlainSlip slip;
    slip.Fitted("挂账回款单").Line();
    slip.Fitted("回款单号:" + repayment.number);
    slip.Fitted("回款日期:" + repayment.time).Line(rule);
    const QString owed = "挂账总额:" + repayment.Owed().Text();
    const QString waiver = waived == Money{} ? QString() : "免单金额:" + waived.Text();
    // Both amounts share a line if they fit. "挂账总额:1000.00" and "免单金额:100.00" need 16 + 2 + 15 =
    // 33 bytes, as a Chinese character counts two.
    if (GbkBytes(owed + "  " + waiver).size() <= PlainSlip::width) slip.Fitted(owed + "  " + waiver);
    else slip.Fitted(owed).Fitted(waiver); // the edge of the paper would cut the amount
    slip.Fitted("应收金额:" + repayment.Due().Text());
    slip.Fitted("实收金额:" + repayment.Paid().Text());
    slip.Fitted("支付总额:" + repayment.Tendered().Text());
    // `ways` gives the order and the names, By the amount. Cash is indented by one blank more than
    // the others.
    for (const auto &[tender, name] : repayment.ways)
        if (const Money amount = repayment.By(tender).amount; amount != Money{})
            slip.Fitted((tender == Tender::Cash ? "   " : "  ") + name + ':' + amount.Text());
    if (repayment.Change() != Money{}) slip.Fitted("找零金额:" + repayment.Change().Text());
    slip.Line(rule);
    if (repayment.IsOfMember())
        slip.Fitted("会员卡号:" + repayment.cardNumber).Fitted("会员总积分:" + repayment.account.points.Text());
    if (!repayment.note.isEmpty()) slip.Line().Fitted("备注:" + repayment.note);
    slip.Print(printer, "payment_pos", partialCut);
}

} // namespace

void PrintRepaymentReceipt(tdm &dm, const Repayment &repayment)
{
    // With ReceiptWay::None neither branch applies and nothing is printed. The template opens as a
    // preview, while the text goes straight to the printer.
    const ReceiptWay way = PrinterIni::receiptWay.In(dm.printer);
    if (way == ReceiptWay::Text) PrintAsText(dm.printer, repayment);
    if (way == ReceiptWay::Template)
        dm.prompts.ShowReport(TemplateOf(repayment, dm.login.OperatorName), ReportOutput::Preview);
}
