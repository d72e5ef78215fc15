/*
 * Sets the widths of a table's columns from the texts in them and lets the column of names stretch
 * over what is left. MakeNarrow prepares the table once and ties FitColumns to two signals, a
 * reset of the model and a new width of the name column. The model must be set before, with that
 * column in it. Rows that come without a reset aren't measured until one of the two signals does.
 */
#include "ui/touch/narrow_list.h"

#include "ui/theme/caption_header.h"

#include <QHeaderView>
#include <QTableView>

#include <numeric>

namespace {

constexpr int padding = 8, widestText = 64, heightOfTwoLines = 48;

// A column of nothing but ticks.
bool IsMark(const QAbstractItemModel &model, int column)
{
    for (int row = 0; row < model.rowCount(); ++row)
        if (const QString text = model.index(row, column).data().toString(); !text.isEmpty() && text != "√")
            return false;
    // Without rows there is nothing to judge by. A column whose cells are all empty does count as
    // one.
    return model.rowCount() > 0;
}

int WidthOf(const QTableView &list, int column, bool isCaptionStacked)
{
    if (list.isColumnHidden(column)) return 0;
    QFont font = list.font();
    font.setBold(true);
    const QFontMetrics metrics(font);
    const QAbstractItemModel &model = *list.model();
    const QString caption = model.headerData(column, Qt::Horizontal).toString();
    int width = isCaptionStacked || IsMark(model, column) ? CaptionHeader::LeastWidth(caption, font)
                                                          : metrics.horizontalAdvance(caption);
    for (int row = 0; row < model.rowCount(); ++row) {
        const QModelIndex cell = model.index(row, column);
        const int needed = metrics.horizontalAdvance(cell.data().toString());
        const bool isNumber = cell.data(Qt::TextAlignmentRole).toInt() & Qt::AlignRight;
        // A text 100 pixels wide asks for 64 and wraps, while a number of that width gets all 100.
        width = std::max(width, isNumber ? needed : std::min(needed, widestText));
    }
    return width + padding;
}

// For its longest name in two lines.
int LeastForNames(const QTableView &list, int nameColumn)
{
    int longest = 0;
    for (int row = 0; row < list.model()->rowCount(); ++row)
        longest = std::max(
            longest, list.fontMetrics().horizontalAdvance(list.model()->index(row, nameColumn).data().toString()));
    return longest / 2 + padding;
}

// A name goes before the captions of the other columns.
void FitColumns(QTableView &list, int nameColumn)
{
    list.ensurePolished();
    std::vector<int> widths;
    // Captions stand in one line if that leaves enough for the names. With 480 pixels, 400 for the
    // others and names that need 108, the 80 left are too few, so the second round stacks them;
    // its widths hold even if they are still too large.
    for (const bool areCaptionsStacked : {false, true}) {
        widths.clear();
        for (int column = 0; column < list.model()->columnCount(); ++column)
            widths.push_back(column == nameColumn ? 0 : WidthOf(list, column, areCaptionsStacked));
        const int others = std::accumulate(widths.begin(), widths.end(), 0);
        if (list.viewport()->width() - others >= LeastForNames(list, nameColumn)) break;
    }
    for (int column = 0; column < int(widths.size()); ++column)
        if (column != nameColumn && !list.isColumnHidden(column)) list.setColumnWidth(column, widths[size_t(column)]);
}

} // namespace

void MakeNarrow(QTableView &list, int nameColumn)
{
    list.setProperty("role", "narrow");
    list.setWordWrap(true);
    list.verticalHeader()->setDefaultSectionSize(heightOfTwoLines);
    list.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    QHeaderView &header = *list.horizontalHeader();
    header.setMinimumSectionSize(0);
    header.setSectionResizeMode(QHeaderView::Fixed);
    // After the general mode, which would overwrite this one.
    header.setSectionResizeMode(nameColumn, QHeaderView::Stretch);
    QObject::connect(list.model(), &QAbstractItemModel::modelReset, &list,
                     [=, &list] { FitColumns(list, nameColumn); });
    // Setting the other widths can resize the name column and lead here again. It ends because the
    // widths depend only on the texts and the viewport, so they come out the same.
    QObject::connect(&header, &QHeaderView::sectionResized, &list, [=, &list](int column) {
        if (column == nameColumn) FitColumns(list, nameColumn); // the list has another width
    });
}
