/*
 * Lays out a bill as text, piece by piece: the order of the calls is the order on the paper, and
 * nothing is printed before Finish. Head, Dishes and Sums each end with a dashed rule, so the next
 * piece can begin right away; Payment is for settled bills and reads its amounts from the
 * settlement's row. The style is kept as a copy, but the printer's settings by reference, so these
 * must outlive the paper.
 */
#include "rules/receipts/bill_paper.h"

#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "core/station_settings.h"
#include "rules/catalogue/payment_methods.h"

void BillPaper::Head(const BillHead &head)
{
    // The array is as long as the number of items before Dish in ReceiptStyle, and a cell's place
    // in it tells which item it is: a new cell must go where its item stands there.
    const std::array<QString, ReceiptStyle::Dish> cells = {head.label,
                                                           "单号:" + head.number,
                                                           "餐台:" + head.tables,
                                                           "服务生:" + head.waiters,
                                                           "人数:" + QString::number(head.guests) + "人",
                                                           "进店:" + head.arrival,
                                                           "离店:*",
                                                           "打印:" + MinuteText(),
                                                           "收银:" + head.cashier};
    // A style may hide the label, but a reprint still has to say that it is one.
    if (head.isReprint && !style_.items[ReceiptStyle::Label].shown) Line(head.label);
    for (const QString &line : style_.Head(cells)) Line(line);
    Rule('-');
}

void BillPaper::Dishes(const std::vector<ReceiptLine> &lines, const DetailSetting &setting, bool ruleBelowHeadings)
{
    // Without listed dishes the headings are empty, and the rule below them is left out too.
    if (const QString headings = ColumnHeadings(style_, setting); !headings.isEmpty()) {
        Line(headings);
        if (ruleBelowHeadings) Rule('-');
    }
    for (const QString &line : DetailLines(lines, style_, setting)) Line(line);
    Rule('-');
}

void BillPaper::Sums(Money consumption, Money discounts, Money due,
                     const std::vector<std::pair<QString, Money>> &takenOff)
{
    Fitted("消费合计:" + consumption.Text());
    // The amount goes through its own text and back, so a discount that would read as zero counts
    // as zero and gets no line.
    const bool isPrinted = Money(discounts.Text()) != Money{}; // what a weighed dish costs beside whole fen isn't
    if (isPrinted) Fitted("优惠合计:" + discounts.Text());
    for (const auto &[caption, amount] : takenOff)
        if (amount != Money{}) Fitted(caption + amount.Text());
    Fitted("应收合计:" + due.Text());
    Rule('-');
}

void BillPaper::Payment(const Row &settlement, const QStringList &ways)
{
    const auto amount = [&](const char *column) { return settlement.Amount(column); };
    const auto text = [&](const char *column) { return settlement.Trimmed(column); };
    Line("结账时间:" + text("bkjz_jzrq"));
    // What the guest handed over is what was kept plus the change: 180.00 kept and 20.00 given
    // back print as 200.00.
    Line("支付金额:" + (amount("bkjz_ssje") + amount("bkjz_zlje")).Text());
    // Ways that weren't used are left out. The names of the two other ways are taken by their
    // place in Tender, so the list must reach at least Other2. The first pair spells out its type
    // because the others can't be deduced from bare braces.
    for (const auto &[caption, column] : {std::pair<QString, const char *>{"押金金额:", "bkjz_yjje"},
                                          {"现金支付:", "bkjz_xjfk"},
                                          {"储 值 卡:", "bkjz_czkfk"},
                                          {"银 行 卡:", "bkjz_yhkfk"},
                                          {"餐    券:", "bkjz_djqfk"},
                                          {ways[int(Tender::Other1)] + ':', "bkjz_qtfk1"},
                                          {ways[int(Tender::Other2)] + ':', "bkjz_qtfk2"},
                                          {"次卡扣除:", "bkjz_cskcje"},
                                          {"挂账回款:", "bkjz_hkje"},
                                          {"挂账金额:", "bkjz_gzje"}})
        if (amount(column) != Money{}) AtRight(caption + amount(column).Text());
    if (amount("bkjz_zlje") != Money{}) Line("找零金额:" + amount("bkjz_zlje").Text());
    Rule('-');

    // The card number is printed if the guest is a member, so not "000000", and has either earned
    // points or put something on account. A member who owes but earned nothing gets the number
    // without the points.
    const bool earnsPoints = amount("bkjz_hybcjf") > Money{}, owes = amount("bkjz_gzje") != Money{};
    const QString points = earnsPoints ? " 本次积分:" + amount("bkjz_hybcjf").Shortest() : QString();
    if (text("bkjz_hybh") != "000000" && (earnsPoints || owes)) Line("会员卡号:" + text("m_kh") + points);
    if (!text("bkjz_fpykbz").isEmpty()) Line("发票信息:" + text("bkjz_fpykbz"));
    if (!text("bkjz_jzbz").isEmpty()) Line("结账备注:" + text("bkjz_jzbz"));
}

// Large amounts begin further to the left, or the edge of the paper would cut them in two.
void BillPaper::AtRight(const QString &text)
{
    // The width counts in GBK bytes, where a Chinese character takes two. On 32 columns a text of
    // 40 bytes would leave -8, which becomes 0; a short text is indented by tenderIndent at most.
    const qsizetype room = style_.width - GbkBytes(text).size();
    Line(QString(std::clamp<qsizetype>(room, 0, ReceiptStyle::tenderIndent), ' ') + text);
}

void BillPaper::Finish(const QString &emptyLine)
{
    // The place for the signature has to be added before Print, as the last thing on the paper.
    if (style_.items[ReceiptStyle::Signature].shown) Signature();
    Print("settlement_pos", PrinterIni::billCopies.In(printer_), emptyLine);
}
