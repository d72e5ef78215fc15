/*
 * A rich text editor that wraps at the printable width of the paper and changes tables at the
 * cursor. The table commands get their table from Table, which throws before anything is altered.
 * Those that touch columns read the widths with SharesOf, change that list and write it back with
 * Divide, which brings the sum to 100 percent again. InsertRow, InsertColumn and RemoveColumn hold
 * a OneStep, so one undo takes back the whole command.
 */
#include "ui/templates/template_edit.h"

#include "core/error.h"

#include <QTextTable>

#include <algorithm>
#include <numeric>

namespace {

constexpr double narrowest = 4; // percent of the table

// Columns without a share of their own get an equal one.
std::vector<double> SharesOf(const QTextTable &table)
{
    const QList<QTextLength> widths = table.format().columnWidthConstraints();
    std::vector<double> shares;
    for (int column = 0; column < table.columns(); ++column) {
        // value() gives a default length when the list is too short. That is no percentage, so in
        // a table of four columns such a column counts as 25.
        const QTextLength width = widths.value(column);
        shares.push_back(width.type() == QTextLength::PercentageLength ? width.rawValue() : 100.0 / table.columns());
    }
    return shares;
}

void Divide(QTextTable &table, const std::vector<double> &shares)
{
    const double sum = std::accumulate(shares.begin(), shares.end(), 0.0);
    QList<QTextLength> widths;
    // Scales to a sum of 100: shares of 25, 25, 25, 25 and 25 become 20 each.
    for (const double share : shares) widths << QTextLength(QTextLength::PercentageLength, share * 100 / sum);
    QTextTableFormat format = table.format();
    format.setColumnWidthConstraints(widths);
    table.setFormat(format);
}

// A new cell gets the lines, the alignment and the letters of its neighbour.
void MakeLike(QTextTableCell cell, const QTextTableCell &neighbour)
{
    const QTextCursor pattern = neighbour.firstCursorPosition();
    QTextCharFormat format = neighbour.format();
    // Only the font properties that the neighbour sets itself are copied; the others still follow
    // the document's font.
    format.setFont(pattern.charFormat().font(), QTextCharFormat::FontPropertiesSpecifiedOnly);
    cell.setFormat(format);
    cell.firstCursorPosition().setBlockFormat(pattern.blockFormat());
}

// All that is done meanwhile is undone in one step.
class OneStep {
public:
    // The cursor is kept as a member because the block must be closed on the same document, also
    // when an exception leaves the scope.
    explicit OneStep(const QTextCursor &cursor) : cursor_(cursor) { cursor_.beginEditBlock(); }
    ~OneStep() { cursor_.endEditBlock(); }

private:
    QTextCursor cursor_;
};

} // namespace

TemplateEdit::TemplateEdit(const QString &html)
{
    // Pasted text comes in plain and takes on the letters at the cursor.
    setAcceptRichText(false);
    setLineWrapMode(FixedPixelWidth);
    setFont(ReportTemplate::Font());
    // With a margin, the lines would be narrower than the width that FitTo sets.
    document()->setDocumentMargin(0);
    setHtml(html);
    moveCursor(QTextCursor::End); // a cursor that has moved takes on the letters at its place
    moveCursor(QTextCursor::Start);
    // Loading is no change by the user; the flag must be cleared after it.
    document()->setModified(false);
}

void TemplateEdit::FitTo(const Paper &paper)
{
    // While a size is being typed the paper may be too small for a moment. The text then keeps its
    // last width.
    if (paper.HasRoom())
        setLineWrapColumnOrWidth(qRound(paper.Inside().width() * ReportTemplate::PixelsPerMillimetre()));
}

void TemplateEdit::InsertName(const QString &name) { insertPlainText('[' + name + ']'); }

void TemplateEdit::ToggleBold() { setFontWeight(fontWeight() == QFont::Bold ? QFont::Normal : QFont::Bold); }

QTextTable &TemplateEdit::Table() const
{
    QTextTable *table = textCursor().currentTable();
    if (!table) throw Error("请先把光标放到表格中！");
    return *table;
}

void TemplateEdit::InsertRow()
{
    QTextTable &table = Table();
    // The row is noted before the insertion, since the new cells are found from it: the pattern is
    // at row, the copy at row + 1.
    const int row = table.cellAt(textCursor()).row();
    {
        const OneStep step(textCursor());
        table.insertRows(row + 1, 1);
        for (int column = 0; column < table.columns(); ++column)
            MakeLike(table.cellAt(row + 1, column), table.cellAt(row, column));
    }
    setTextCursor(table.cellAt(row + 1, 0).firstCursorPosition());
}

void TemplateEdit::RemoveRow() { Table().removeRows(Table().cellAt(textCursor()).row(), 1); }

void TemplateEdit::InsertColumn()
{
    QTextTable &table = Table();
    const int row = table.cellAt(textCursor()).row();
    const int column = table.cellAt(textCursor()).column();
    std::vector<double> shares = SharesOf(table);
    // The new column gets an average share. Widths of 60 and 40 with a column between them give
    // 60, 50, 40, and Divide makes 40, 33.3 and 26.7 of them. The shares are read before the
    // insertion, while list and table still have the same columns.
    shares.insert(shares.begin() + column + 1, 100.0 / table.columns());
    {
        const OneStep step(textCursor());
        table.insertColumns(column + 1, 1);
        for (int each = 0; each < table.rows(); ++each)
            MakeLike(table.cellAt(each, column + 1), table.cellAt(each, column));
        Divide(table, shares);
    }
    setTextCursor(table.cellAt(row, column + 1).firstCursorPosition());
}

void TemplateEdit::RemoveColumn()
{
    QTextTable &table = Table();
    const int column = table.cellAt(textCursor()).column();
    std::vector<double> shares = SharesOf(table);
    // The other columns take over the space in proportion: without the 50, shares of 50, 30, 20
    // become 60 and 40.
    shares.erase(shares.begin() + column);
    const OneStep step(textCursor());
    table.removeColumns(column, 1);
    if (!shares.empty()) Divide(table, shares); // else the table went with its last column
}

void TemplateEdit::WidenColumn(int percent)
{
    QTextTable &table = Table();
    std::vector<double> shares = SharesOf(table);
    double &share = shares[size_t(table.cellAt(textCursor()).column())];
    // The step applies before the scaling: 25 + 3 becomes 28 of 103, which is about 27.2 percent.
    // The lower limit also holds before it and keeps a share from reaching 0 or less.
    share = std::max(share + percent, narrowest);
    Divide(table, shares);
}
