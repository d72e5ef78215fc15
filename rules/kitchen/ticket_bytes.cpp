/*
 * Turns the marked-up text of a print job into printer commands, line by line: a cut mark cuts, a
 * barcode line becomes a barcode, and anything else goes to PrintLine, which enlarges what stands
 * between two @. BarcodesIn reads the same barcode lines beforehand, so that a caller can look the
 * codes up and pass the known ones to TicketBytes as `dishes`.
 */
#include "rules/kitchen/ticket_bytes.h"

#include "devices/printing/escpos.h"
#include "rules/kitchen/ticket_text.h"

#include <QRegularExpression>

namespace {

QStringList LinesOf(const QString &text)
{
    // \r\n has to come first, or each such line end would count as two and add an empty line.
    static const QRegularExpression lineEnd("\r\n|\r|\n");
    QStringList lines = text.split(lineEnd);
    // Only the piece after the last line end goes; empty lines before it stay, as they feed the
    // paper.
    if (lines.last().isEmpty()) lines.removeLast();
    return lines;
}

QString CodeIn(const QString &barcodeLine) { return barcodeLine.mid(barcodeMark.size()).trimmed(); }

// Blanks at the end of a line are left out: in large print they would run over the edge of the paper and feed empty
// lines.
void PrintLine(EscPos &ticket, const QString &line, int size)
{
    // Only the first pair of @ counts. "Table:@Hall 1@ x" prints "Table:" normal, "Hall 1" large
    // and " x" normal again.
    const qsizetype begin = line.indexOf('@'), end = line.indexOf('@', begin + 1);
    ticket.SetSize(EscPos::Normal);
    if (begin < 0 || end < 0) {
        ticket.Line(WithoutEndBlanks(line));
        return;
    }
    const QString large = line.mid(begin + 1, end - begin - 1), rest = WithoutEndBlanks(line.mid(end + 1));
    ticket.Text(line.left(begin)).SetSize(size).Text(rest.isEmpty() ? WithoutEndBlanks(large) : large);
    ticket.SetSize(EscPos::Normal).Line(rest);
}

} // namespace

QByteArray TicketBytes(const QString &text, int brand, int size, const std::set<QString, CodeOrder> &dishes, bool beep)
{
    EscPos ticket(brand);
    ticket.UsualLineSpacing();
    for (const QString &line : LinesOf(text)) {
        if (line == cutMark) ticket.Cut();
        else if (!line.startsWith(barcodeMark)) PrintLine(ticket, line, size);
        else if (dishes.contains(CodeIn(line))) ticket.Barcode(CodeIn(line));
    }
    if (beep) ticket.Beep();
    return ticket.Bytes();
}

QStringList BarcodesIn(const QString &text)
{
    QStringList codes;
    for (const QString &line : LinesOf(text))
        if (line.startsWith(barcodeMark)) codes << CodeIn(line);
    return codes;
}
