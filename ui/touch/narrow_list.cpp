#include "ui/touch/narrow_list.h"

#include "ui/theme/caption_header.h"

#include <QHeaderView>
#include <QTableView>

namespace {

constexpr int padding = 8, widestText = 64, heightOfTwoLines = 48;

// A column of nothing but ticks.
bool IsMark(const QAbstractItemModel &model, int column)
{
    for (int row = 0; row < model.rowCount(); ++row)
        if (const QString text = model.index(row, column).data().toString(); !text.isEmpty() && text != "√")
            return false;
    return model.rowCount() > 0;
}

int WidthOf(const QTableView &list, int column)
{
    QFont font = list.font();
    font.setBold(true);
    const QFontMetrics metrics(font);
    const QAbstractItemModel &model = *list.model();
    const QString caption = model.headerData(column, Qt::Horizontal).toString();
    int width = IsMark(model, column) ? CaptionHeader::LeastWidth(caption, font) : metrics.horizontalAdvance(caption);
    for (int row = 0; row < model.rowCount(); ++row) {
        const QModelIndex cell = model.index(row, column);
        const int needed = metrics.horizontalAdvance(cell.data().toString());
        const bool isNumber = cell.data(Qt::TextAlignmentRole).toInt() & Qt::AlignRight;
        width = std::max(width, isNumber ? needed : std::min(needed, widestText));
    }
    return width + padding;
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
    header.setSectionResizeMode(nameColumn, QHeaderView::Stretch);
    const auto fit = [&list, nameColumn] {
        list.ensurePolished();
        for (int column = 0; column < list.model()->columnCount(); ++column)
            if (column != nameColumn) list.setColumnWidth(column, WidthOf(list, column));
    };
    QObject::connect(list.model(), &QAbstractItemModel::modelReset, &list, fit);
}
