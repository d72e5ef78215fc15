#include "screens/ordering/line_ticks.h"

#include "screens/ordering/order_line_row.h"
#include "ui/forms/popup_menu.h"

namespace {

std::vector<Column> LineColumns()
{
    return {
        {"选择", "ticked", CheckBox{}}, {"状态", "cpztmc"},
        {"菜品名称", "cpmc"},           {"单位", "cpdw"},
        {"单价", "cpdj", Amount{}},     {"数量", "cpsl", Shortest{}},
        {"总金额", "cpzje", Amount{}},  {"菜品小类", "cpxlmc"},
    };
}

} // namespace

LineTicks::LineTicks(const std::vector<OrderLine> &lines, int current) : Grid(LineColumns(), "autoid")
{
    LetTick();
    Rows rows;
    for (const OrderLine &line : lines)
        if (line.IsSaved()) rows.push_back(RowOf(line));
    SetRows(std::move(rows));
    GoTo(QString::number(current));
    if (!Current()) View().selectRow(0); // the keys begin somewhere

    OfferMenu(*this, [this](PopupMenu &menu) {
        menu.Add("全部选择", [this] { TickAll(true); });
        menu.Add("全部取消选择", [this] { TickAll(false); });
    });
}

std::vector<int> LineTicks::Value() const
{
    std::vector<int> lines;
    for (const Row &line : Ticked()) lines.push_back(line.Int("autoid"));
    return lines;
}
