/*
 * Lays out a sample ticket in a given style as plain lines: title, head, optional column headings,
 * dishes and a closing line with their count. The head shows fixed sample values, while the dishes
 * come from the rows that SampleLines reads from c_xpsj. The style decides which parts appear and
 * how wide they are.
 */
#include "rules/kitchen/ticket_preview.h"

#include "core/gbk_text.h"

namespace {

QStringList HeadLines(const TicketStyle &style)
{
    QStringList lines;
    if (style.showsKind) lines << "单类型:[增菜单]";
    // Puts two fields on one line. With one of them off the other stands alone; with both off
    // there is no line.
    const auto together = [&](bool first, const QString &firstText, bool second, const QString &secondText) {
        if (first || second) lines << (first ? firstText : QString()) + (second ? secondText : QString());
    };
    together(style.showsNumber, "序号:1 ", style.showsOperator, "员工:张三 ");
    together(style.showsTable, "餐台:大厅1号 ", style.showsGuests, "人数:6人 ");
    return lines << (style.showsTime ? "时间:2013-01-01 11:30" : "");
}

QStringList DishLines(const TicketStyle &style, const Row &dish)
{
    const Quantity quantity = dish.Quantity("bkkdmx_cpsl");
    const Money price = dish.Amount("bkkdmx_cpdj"), discounted = dish.Amount("bkkdmx_cpdzdj");
    QStringList lines = style.Cells({dish.Trimmed("bkkdmx_cpmc"), price.Shortest(), discounted.Shortest(),
                                     quantity.Shortest(), price.Times(quantity).Shortest(),
                                     discounted.Times(quantity).Shortest(), dish.Trimmed("bkkdmx_cpdw")});
    // Added after the columns are laid out, so it shifts the first line by 3 bytes: 2 for the
    // character in GBK and 1 for the blank. The headings start with three blanks to stay above
    // their columns.
    lines[0].prepend("叫 ");
    const QString request = dish.Text("bkkdmx_zzyq");
    if (style.showsRequests && !request.isEmpty()) lines << "---（" + request + "）";
    return lines;
}

} // namespace

QStringList TicketPreview(const TicketStyle &style, const Rows &samples)
{
    const int width = style.width;
    QStringList lines = QStringList(PadCenter("后厨单（总单）", width)) + HeadLines(style) +
                        QStringList(FitWidth(QString(56, '-'), width));
    if (style.showsHeadings)
        lines << FitWidth("   " + style.Cells({"项目", "单价", "折后价", "数量", "合计", "惠后", "单位"}).join(""),
                          width);
    for (const Row &dish : samples) lines << DishLines(style, dish);
    return lines << FitWidth(QString(17, '-') + "共" + QString::number(samples.size()) + "项" + QString(75, '-'),
                             width);
}

Rows SampleLines(Sql &sql)
{
    // A dish whose quantities add up to 0, such as 1 and -1, drops out with all its rows. With 2
    // and -1 both rows stay.
    return sql.Query("select * from c_xpsj where bkkdmx_cpmc in (select bkkdmx_cpmc from c_xpsj group by bkkdmx_cpmc "
                     "having sum(bkkdmx_cpsl) <> 0) order by bkkdmx_kssj, id");
}
