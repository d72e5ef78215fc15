/*
 * Writes tickets as the text of a print job. WholeTickets puts all dishes on one ticket and
 * SingleTickets gives each dish its own; both take their lines from HeadLines and DishLines and
 * let Ticket join them with the empty lines and the cut. The text carries marks that TicketBytes
 * understands later: @ around large print, barcodeMark before a dish code, and cutMark on a line
 * of its own. Widths count GBK bytes, and wide print has room for half as many.
 */
#include "rules/kitchen/ticket_text.h"

#include "core/comma_text.h"
#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "devices/printing/escpos.h"

namespace {

const QString lineEnd = "\r\n";

// High print alone isn't wide: it fits as many characters on a line as normal print.
bool IsWide(const TicketRoute::Form &form) { return form.size == EscPos::Wide || form.size == EscPos::HighAndWide; }

// Between the marks of large print.
QStringList Large(QStringList lines)
{
    // Each line needs its own pair of marks, because PrintLine looks for both within one line.
    for (QString &line : lines) line = "@" + line + "@";
    return lines;
}

QStringList HeadLines(const TicketHead &head, const TicketStyle &style, const QString &form, bool wide)
{
    const int width = style.width;
    QStringList lines = {PadCenter((head.kind == TicketKind::Kitchen ? "后厨单" : "划菜单") + form, width)};
    if (style.showsKind) lines << "类型:@" + EscPos::Printable(head.title) + "@ ";

    const QString number = "序号:" + QString::number(head.number),
                  employee = "员工:" + EscPos::Printable(head.employee) + " ";
    if (style.showsNumber && style.showsOperator) lines << number + "   " + employee;
    else if (style.showsNumber) lines << number + " ";
    else if (style.showsOperator) lines << employee;

    QString place;
    if (style.showsTable) place += "餐台:" + EscPos::Printable(head.table) + " ";
    if (style.showsGuests) place += "人数:" + QString::number(head.guests) + (style.showsTable ? "" : " ");
    const int room = wide ? width / 2 : width;
    // In wide print on a width of 32 the room is 16. "餐台:大厅1号 人数:6" takes 13 + 6 = 19 bytes and is
    // wrapped, with marks around each piece; in normal print it stays on one line.
    if (GbkBytes(place).size() > room) lines << Large(WrapWidth(place, room));
    else if (!place.isEmpty()) lines << "@" + place + (style.showsTable && style.showsGuests ? "@ " : "@");

    if (style.showsTime) lines << "时间:" + MinuteText(head.time);
    return lines << WithoutEndBlanks(FitWidth(QString(52, '-'), width));
}

// Not a word of a request may be missing: it can be an allergy.
QStringList RequestLines(const QString &commaText, int width, bool wide)
{
    const QString request = EscPos::Printable(ReadCommaText(commaText).join(',')), mark = "---";
    if (request.trimmed().isEmpty()) return {};
    // The mark takes 3 bytes of each line: a width of 32 leaves 29 for the text, and 13 in wide
    // print. Longer requests continue on further lines instead of being cut.
    QStringList lines = WrapWidth(request, (wide ? width / 2 : width) - int(mark.size()));
    // Further lines start with three blanks, so their text stands below that of the first. The
    // padding at the end doesn't reach the paper, since PrintLine drops it.
    for (QString &line : lines)
        line = (&line == &lines.front() ? mark : QString(mark.size(), ' ')) + PadRight(line, width);
    return lines;
}

QStringList DishLines(const TicketLine &line, const TicketHead &head, const TicketStyle &style,
                      const TicketRoute &route, bool isFirst, bool wide, bool largeRequest)
{
    QStringList lines;
    if (isFirst && style.showsHeadings)
        lines << style.Cells({"项目名称", "单价", "折后价", "数量", "合计", "惠后", "单位"});

    // Set before the name goes into its column, so "(2)" takes part in the wrapping and can't push
    // the other columns aside.
    const QString hurries = head.isHurry ? "(" + QString::number(line.hurries) + ")" : QString();
    lines << Large(style.Cells({hurries + EscPos::Printable(line.name), line.price.Shortest(),
                                line.discountedPrice.Shortest(), line.quantity.Shortest(), line.Amount().Shortest(),
                                line.DiscountedAmount().Shortest(), EscPos::Printable(line.unit)},
                               wide));
    if (style.showsRequests) {
        // The request gets the narrow room only if it is printed large itself; a small request
        // under a wide dish name may use the whole width.
        const QStringList request = RequestLines(line.request, style.width, wide && largeRequest);
        lines << (largeRequest ? Large(request) : request);
    }
    // Goes into the text unchecked: whether the dish exists is looked up when the job is printed.
    if (route.barcode) lines << barcodeMark + EscPos::Printable(line.dish);
    return lines;
}

// join puts nothing after the last line, so the first line end closes it and only the repeated
// ones feed paper. The cut mark follows them, so the empty lines stay on the ticket they belong
// to.
QString Ticket(const QStringList &lines, const TicketRoute &route, int emptyLines)
{
    return lines.join(lineEnd) + lineEnd + lineEnd.repeated(emptyLines) + (route.cut ? cutMark + lineEnd : QString());
}

} // namespace

// Counts each character up to the blank as one, so tabs and line ends go too. A text of nothing
// but blanks becomes empty.
QString WithoutEndBlanks(QString text)
{
    while (!text.isEmpty() && text.back() <= ' ') text.chop(1);
    return text;
}

QString WholeTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route,
                     const std::vector<TicketLine> &lines, bool largeRequests)
{
    const bool wide = IsWide(route.whole);
    QStringList ticket = HeadLines(head, style, "(总单)", wide);
    for (const TicketLine &line : lines)
        ticket << DishLines(line, head, style, route, &line == &lines.front(), wide, largeRequests);
    ticket.back() = WithoutEndBlanks(ticket.back());
    // Counts lines, not quantities: one line with three portions is one item.
    ticket << FitWidth("---------共" + QString::number(lines.size()) + "项" + QString(46, '-'), style.width);
    // Copies of 0 or less give an empty text.
    return Ticket(ticket, route, route.emptyLines + 1).repeated(route.whole.copies);
}

// Copies of a dish stay together: dishes A and B with two copies print as A, A, B, B. Requests are
// large here, while WholeTickets leaves that to its caller.
QString SingleTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route,
                      const std::vector<TicketLine> &lines)
{
    QString job;
    const bool wide = IsWide(route.single);
    for (const TicketLine &line : lines) {
        QStringList ticket = HeadLines(head, style, "(分单)", wide) +
                             DishLines(line, head, style, route, &line == &lines.front(), wide, true);
        ticket.back() = WithoutEndBlanks(ticket.back());
        // Without this check, 0 copies would still add a line end for each dish, and the job would
        // not be empty.
        if (route.single.copies > 0)
            job += Ticket(ticket, route, route.emptyLines + 2).repeated(route.single.copies) + lineEnd;
    }
    return job;
}
