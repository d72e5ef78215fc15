#include "core/gbk_text.h"

#include <QStringDecoder>
#include <QStringEncoder>

#include <algorithm>
#include <numeric>

namespace {

QString Blanks(qsizetype count) { return QString(std::max<qsizetype>(count, 0), ' '); }

qsizetype WidthOf(const QString &text) { return GbkBytes(text).size(); }

int BytesOfCharacter(char first) { return uchar(first) > 0x80 ? 2 : 1; }

bool MayEndLine(const QString &character) { return QStringLiteral(" ,，、；").contains(character); }

// Each cell at its column, or a blank after the one before it.
QString InColumns(const std::vector<TextCell> &cells)
{
    QString row;
    int column = 0;
    for (const TextCell &cell : cells) {
        if (column > 0 && WidthOf(row) >= column) row += ' ';
        row = PadRight(row, column) + cell.text;
        column += cell.width;
    }
    return row;
}

} // namespace

QByteArray GbkBytes(const QString &text)
{
    QStringEncoder encode("GBK");
    return encode(text);
}

QString GbkText(const QByteArray &bytes)
{
    QStringDecoder decode("GBK");
    return decode(bytes);
}

bool IsGbk(const QString &text) { return GbkText(GbkBytes(text)) == text; }

QString FitWidth(const QString &text, int width)
{
    const QByteArray bytes = GbkBytes(text);
    qsizetype kept = 0;
    while (kept < bytes.size()) {
        const int character = BytesOfCharacter(bytes[kept]);
        if (kept + character > width) break;
        kept += character;
    }
    return GbkText(bytes.left(kept)) + Blanks(width - kept);
}

QString PadRight(const QString &text, int width) { return text + Blanks(width - GbkBytes(text).size()); }

QString PadLeft(const QString &text, int width) { return Blanks(width - GbkBytes(text).size()) + text; }

QString PadCenter(const QString &text, int width)
{
    const QString side = Blanks((width - GbkBytes(text).size()) / 2);
    return side + text + side;
}

QStringList WrapWidth(const QString &text, int width)
{
    const QByteArray bytes = GbkBytes(text);
    QStringList lines;
    qsizetype begin = 0, mayEnd = 0; // of the line
    const auto endAt = [&](qsizetype end) {
        lines << GbkText(bytes.mid(begin, end - begin)).trimmed();
        begin = end;
    };
    for (qsizetype at = 0; at < bytes.size();) {
        const int length = BytesOfCharacter(bytes[at]);
        const QString character = GbkText(bytes.mid(at, length));
        if (at > begin && at + length - begin > width && character != " ") endAt(mayEnd > begin ? mayEnd : at);
        at += length;
        if (MayEndLine(character)) mayEnd = at;
    }
    endAt(bytes.size());
    return lines;
}

QStringList FilledLines(const QString &text, int width)
{
    if (WidthOf(text) <= width) return {PadRight(text, width)};
    QStringList lines = WrapWidth(text, width);
    for (QString &line : lines) line = PadRight(line, width);
    return lines;
}

QStringList TextRow(const std::vector<TextCell> &cells, int width)
{
    const auto name = std::ranges::find_if(cells, &TextCell::isName);
    const auto nameIn = [&](int room) { return name == cells.end() ? QStringList() : WrapWidth(name->text, room); };

    const auto widthOf = [&](auto end) {
        return std::accumulate(cells.begin(), end, 0, [](int sum, const TextCell &cell) { return sum + cell.width; });
    };

    std::vector<TextCell> row = cells;
    QStringList lines = nameIn(name == cells.end() ? 0 : name->width);
    if (!lines.isEmpty()) row[size_t(name - cells.begin())].text = lines.takeFirst();
    if (const QString first = InColumns(row); WidthOf(first) <= width) {
        for (QString &line : lines) line.prepend(Blanks(widthOf(name)));
        lines.prepend(PadRight(first, widthOf(cells.end())));
        return lines;
    }

    QStringList others;
    for (auto cell = cells.begin(); cell != cells.end(); ++cell)
        if (cell != name) others << cell->text;
    const QString rest = others.join(' ');
    lines = nameIn(width);
    const auto room = lines.isEmpty() ? 0 : int(width - WidthOf(lines.last()));
    if (WidthOf(rest) >= room) lines << PadLeft(rest, width);
    else lines.last() += PadLeft(rest, room);
    return lines;
}
