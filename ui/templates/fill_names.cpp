/*
 * Fills a report form in three passes whose order matters. First the row of each top-level table
 * that names a field of the lines is found, and rows without content are dropped from the other
 * tables. Then the found rows are repeated, once for each line, while they still hold their names.
 * Only then are names replaced by values, block by block, and the distance of a table row from its
 * band's first row tells which line it shows.
 */
#include "ui/templates/fill_names.h"

#include <QRegularExpression>
#include <QTextCursor>
#include <QTextDocumentFragment>
#include <QTextTable>

#include <algorithm>

namespace {

using Names = QList<QRegularExpressionMatch>;

// A name holds no brackets itself, so "[[数量]" yields "[数量]" and "[]" yields nothing.
Names NamesIn(const QString &text)
{
    static const QRegularExpression name("\\[([^\\[\\]]+)\\]");
    Names names;
    for (auto found = name.globalMatch(text); found.hasNext();) names << found.next();
    return names;
}

QTextCursor ContentOf(const QTextTableCell &cell)
{
    QTextCursor content = cell.firstCursorPosition();
    content.setPosition(cell.lastPosition(), QTextCursor::KeepAnchor);
    return content;
}

// Without lines nobody knows their fields: then every name that isn't a value is taken for one.
bool IsField(const QString &name, const ReportData &data)
{
    return !data.values.contains(name) && (data.lines.empty() || data.lines.front().contains(name));
}

// The first row with a field is the pattern for the lines; a heading row without such names is
// passed over. Empty means that the table shows no lines.
std::optional<int> RowOfLines(const QTextTable &table, const ReportData &data)
{
    for (int row = 0; row < table.rows(); ++row)
        for (int column = 0; column < table.columns(); ++column)
            for (const QRegularExpressionMatch &name : NamesIn(ContentOf(table.cellAt(row, column)).selectedText()))
                if (IsField(name.captured(1), data)) return row;
    return {};
}

void Repeat(QTextTable &table, int row, int times)
{
    if (times == 0) return table.removeRows(row, 1);
    table.insertRows(row + 1, times - 1);
    for (int column = 0; column < table.columns(); ++column) {
        const QTextTableCell pattern = table.cellAt(row, column);
        const QTextBlockFormat alignment = pattern.firstCursorPosition().blockFormat();
        const QTextDocumentFragment content = ContentOf(pattern).selection();
        for (int copy = 1; copy < times; ++copy) {
            QTextTableCell cell = table.cellAt(row + copy, column);
            cell.setFormat(pattern.format());
            QTextCursor place = cell.firstCursorPosition();
            place.setBlockFormat(alignment);
            place.insertFragment(content);
        }
    }
}

// From the last name to the first, so that what was put in is never read again.
void FillBlock(const QTextBlock &block, const ReportData::Values &values, const ReportData::Values &line)
{
    static const QRegularExpression lineBreak("\\R");
    const Names names = NamesIn(block.text());
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
        // A field of the line wins over a general value of the same name. Outside the bands the
        // line is empty, and only the general values count.
        const ReportData::Values &source = line.contains(name->captured(1)) ? line : values;
        const auto value = source.find(name->captured(1));
        if (value == source.end()) continue;
        QTextCursor place(block);
        place.setPosition(block.position() + int(name->capturedStart()));
        place.setPosition(block.position() + int(name->capturedEnd()), QTextCursor::KeepAnchor);
        // A line separator breaks the line without beginning a new block, so a value of several
        // lines stays in this block. Replacing from the back keeps the positions of the earlier
        // names right.
        place.insertText(QString(*value).replace(lineBreak, QChar(QChar::LineSeparator)));
    }
}

// The rows of a table that show the lines.
struct Band {
    QTextTable *table;
    int firstRow;
};

ReportData::Values LineAt(const QTextBlock &block, const std::vector<Band> &bands, const ReportData &data)
{
    for (const Band &band : bands) {
        const QTextTableCell cell = band.table->cellAt(block.position());
        const int line = cell.isValid() ? cell.row() - band.firstRow : -1;
        if (line >= 0 && line < int(data.lines.size())) return data.lines[size_t(line)];
    }
    return {};
}

// A row of captions with nothing to say: "应收金额：" on a document that nobody pays.
bool SaysNothing(const QTextTable &table, int row, const ReportData::Values &values)
{
    bool hasNames = false;
    for (int column = 0; column < table.columns(); ++column) {
        QString text = ContentOf(table.cellAt(row, column)).selectedText();
        for (const QRegularExpressionMatch &name : NamesIn(text)) {
            const auto value = values.find(name.captured(1));
            // An unknown name keeps the row, as does any value that isn't blank.
            if (value == values.end() || !value->trimmed().isEmpty()) return false;
            text.remove(name.captured());
            hasNames = true;
        }
        text = text.trimmed();
        if (!text.isEmpty() && !text.endsWith("：") && !text.endsWith(':')) return false;
    }
    // Rows of bare captions, without a name, stay: they are part of the form.
    return hasNames;
}

} // namespace

void FillNames(QTextDocument &document, const ReportData &data)
{
    const QList<QTextFrame *> frames = document.rootFrame()->childFrames();
    std::vector<Band> bands;
    for (QTextFrame *frame : frames)
        if (auto *table = qobject_cast<QTextTable *>(frame))
            if (const std::optional<int> row = RowOfLines(*table, data)) bands.push_back({table, *row});

    QTextCursor all(&document);
    all.beginEditBlock();
    for (QTextFrame *frame : frames) {
        auto *table = qobject_cast<QTextTable *>(frame);
        if (!table || std::ranges::find(bands, table, &Band::table) != bands.end()) continue;
        // Going upwards, a removal doesn't shift the rows still to be checked. The last row always
        // stays, because Qt removes the whole table along with its only row, and table would then
        // point to nothing.
        for (int row = table->rows() - 1; row >= 0 && table->rows() > 1; --row)
            if (SaysNothing(*table, row, data.values)) table->removeRows(row, 1);
    }
    for (const Band &band : bands) Repeat(*band.table, band.firstRow, int(data.lines.size()));
    if (data.lines.empty()) bands.clear(); // their rows are gone
    for (QTextBlock block = document.lastBlock(); block.isValid(); block = block.previous())
        FillBlock(block, data.values, LineAt(block, bands, data));
    all.endEditBlock();
}
