/*
 * Fills a grid with the lines of a pending order that pass the filter. Rows and lines are matched
 * by the line's position, which the rows carry as autoid, the key given to the grid. The order is
 * held by reference and must outlive the list. ShowLines has to run after a change to the order,
 * because the rows are built from the lines at that moment.
 */
#include "frontdesk/ordering/order_list.h"

#include "screens/ordering/order_line_row.h"
#include "ui/theme/palette.h"

#include <QTableView>

namespace {

// What a waiter looks at stands at the left.
std::vector<Column> LineColumns()
{
    return {
        {.caption = "状态", .field = "cpztmc", .widest = "叫起", .isBold = true},
        {"催菜", "cccs", Number{}},
        {.caption = "项目名称", .field = "cpmc", .widest = "红烧狮子头（小份）"},
        {"单位", "cpdw"},
        {.caption = "单价", .field = "cpdj", .format = Amount{}, .widest = "1000.00"},
        {.caption = "数量", .field = "cpsl", .format = Amount{}, .widest = "-10.00"},
        {.caption = "金额", .field = "cpzje", .format = Amount{}, .widest = "-1000.00"},
        {"赠送", "is_gift", CheckBox{}},
        {"点菜时间", "time"},
        {"下单员工", "jdr"},
        {"套餐", "sftc", CheckBox{}},
        {"称重", "to_weigh", CheckBox{}},
        {"项目小类", "cpxlmc"},
    };
}

QColor ColourOf(ServingState state)
{
    switch (state) {
    case ServingState::Started: return Colour::TextYellow;
    case ServingState::AtOnce: return Colour::Alarm;
    case ServingState::Urgent: return Colour::TextMaroon;
    case ServingState::Missing: return Colour::Caption;
    case ServingState::Served: return Colour::TextGreen;
    case ServingState::Made:
    case ServingState::Returned: return Colour::Title;
    default: return Colour::Text;
    }
}

} // namespace

OrderList::OrderList(const PendingOrder &order) : Grid(LineColumns(), "autoid"), order_(order)
{
    View().setObjectName("order");
    DrawGridIndicator(*this);
    MakeDense(); // a large bill fills all columns, and dishes need their names
    HideWhileEmpty({"cccs", "is_gift", "jdr", "sftc", "to_weigh"});
    // The state cell shows the text in cpztmc but takes its colour from the number in cpzt.
    SetCellTextColour([](const Row &line, const QByteArray &field) {
        if (field == "cpztmc") return ColourOf(ServingState(line.Int("cpzt")));
        return line.Flag("is_saved") ? Colour::Text : Colour::Alarm; // nobody has told the kitchen yet
    });
    // The result of OfKey is used without a check, so a key may be added here only if LineCommands
    // has a command for it.
    for (const int key : {Qt::Key_Plus, Qt::Key_Minus, Qt::Key_Slash})
        OnKey(key, [=, this] { onCommand(*LineCommands::OfKey(key)); });
}

void OrderList::ShowLines()
{
    Rows rows;
    for (const OrderLine &line : order_.lines)
        if (filter_.isEmpty() || line.IsFoundBy(filter_)) rows.push_back(RowOf(line));
    SetEmptyText(filter_.isEmpty() ? "还没有点菜。输入菜品编码或简码，按回车添加。" : "已点菜品中没有找到");
    GoOnAfter([&] { SetRows(std::move(rows)); }); // only a deleted line is gone
}

void OrderList::Filter(const QString &text)
{
    // Spaces alone count as no filter, so they show the whole order.
    filter_ = text.trimmed();
    ShowLines();
}

const OrderLine *OrderList::CurrentLine() const
{
    const auto row = Current();
    if (!row) return nullptr;
    // The row number would not do, since a filter that hides the first two lines puts the third
    // one in row 0. The pointer leads into the order's own lines, so don't keep it while lines are
    // added or removed.
    const auto line = std::ranges::find(order_.lines, row->Int("autoid"), &OrderLine::position);
    return line == order_.lines.end() ? nullptr : &*line;
}
