#include "frontdesk/ordering/order_list.h"

#include "screens/ordering/line_commands.h"
#include "ui/lists/empty_text.h"

#include <QHeaderView>
#include <QKeyEvent>

#include <algorithm>

namespace {

constexpr int margins = 18, narrowestName = 150;

} // namespace

OrderList::OrderList(const PendingOrder &order) : lines_(order)
{
    setObjectName("order");
    setModel(&lines_);
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setEditTriggers(NoEditTriggers);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setWordWrap(false);
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(32);
    verticalHeader()->setFixedWidth(34);
    verticalHeader()->setDefaultAlignment(Qt::AlignCenter);
    verticalHeader()->setHighlightSections(false);
    horizontalHeader()->setHighlightSections(false);

    connect(selectionModel(), &QItemSelectionModel::currentRowChanged, this, [this](const QModelIndex &now) {
        const OrderLine *line = lines_.Line(now.row());
        if (line) chosen_ = line->autoid;
        if (onChosen) onChosen();
    });
}

void OrderList::ShowLines()
{
    const int row = currentIndex().row(), chosen = chosen_;
    lines_.ShowLines(filter_);
    const int same = lines_.RowOf(chosen);
    selectRow(same >= 0 ? same : std::clamp(row, 0, std::max(0, lines_.rowCount() - 1)));
    if (onChosen) onChosen();
}

void OrderList::Filter(const QString &text)
{
    filter_ = text.trimmed();
    ShowLines();
}

const OrderLine *OrderList::Current() const { return lines_.Line(currentIndex().row()); }

void OrderList::GoTo(int autoid)
{
    if (const int row = lines_.RowOf(autoid); row >= 0) selectRow(row);
}

void OrderList::keyPressEvent(QKeyEvent *event)
{
    if (const auto command = LineCommands::OfKey(event->key())) onCommand(*command);
    else QTableView::keyPressEvent(event);
}

void OrderList::paintEvent(QPaintEvent *event)
{
    QTableView::paintEvent(event);
    if (lines_.rowCount() == 0)
        PaintEmptyText(*viewport(), filter_.isEmpty() ? "还没有点菜。输入菜品编码或简码，按回车添加。" : "已点菜品中没有找到");
}

// The name takes what the others leave; they keep their widths, whatever is ordered. Columns that don't fit wait behind the edge.
void OrderList::resizeEvent(QResizeEvent *event)
{
    QTableView::resizeEvent(event);
    QFont bold = font();
    bold.setBold(true);
    const QFontMetrics header(bold);
    int rest = viewport()->width();
    for (int column = 0; column < lines_.columnCount(); ++column) {
        if (column == OrderModel::NameColumn()) continue;
        const QString caption = lines_.headerData(column, Qt::Horizontal, Qt::DisplayRole).toString();
        setColumnWidth(column,
                       margins + std::max(header.horizontalAdvance(caption), header.horizontalAdvance(OrderModel::WidestText(column))));
        rest -= columnWidth(column);
    }
    for (int column = lines_.columnCount() - 1; rest < narrowestName && column > OrderModel::NameColumn(); --column)
        rest += columnWidth(column);
    setColumnWidth(OrderModel::NameColumn(), rest);
}
