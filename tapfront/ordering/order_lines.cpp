/*
 * Shows the pending order as a list, with its sums above and the remark on the current line below.
 * The order is shared by reference with the owner and not altered here: ShowOrder builds the rows
 * and sums again from it, so the owner must call it after each change. What the user does leaves
 * through onChosen and onCommand, and onChosen is called without a test, so it must be set before
 * a line can become current.
 */
#include "tapfront/ordering/order_lines.h"

#include "core/made_row.h"
#include "screens/ordering/order_line_row.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/grid.h"
#include "ui/theme/palette.h"
#include "ui/theme/theme.h"
#include "ui/touch/grid_pager.h"
#include "ui/touch/narrow_list.h"

#include <QBoxLayout>
#include <QLineEdit>
#include <QTableView>

namespace tapfront {

namespace {

// Counted from 0 in Columns(): place is 0, cpztmc 1, cpmc 2. It must follow when columns are put
// in before the name.
constexpr int nameColumn = 2;

std::vector<Column> Columns()
{
    const Choice mark{"", "√"};
    return {
        {"序", "place", Number{}},     {"状态", "cpztmc"},
        {"项目名称", "cpmc"},          {"单位", "cpdw"},
        {"单价", "cpdj", Shortest{}},  {"数量", "cpsl", Shortest{}},
        {"金额", "cpzje", Shortest{}}, {"赠送", "is_gift", mark},
        {"套餐", "sftc", mark},        {"称重", "to_weigh", mark},
    };
}

} // namespace

OrderLines::OrderLines(PendingOrder &order) : order_(order)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(4);
    sums_ = new FactsPanel(
        FactsPanel::OneRow,
        {{"餐台：", order.tableName, "header"}, {"本单数量：", {}, "footer"}, {"金额：", {}, "amount"}});
    sums_->setMinimumHeight(48);
    page->addWidget(sums_);
    MakeList();
    page->addWidget(list_, 1);
    page->addWidget(remark_ = new ShownText({}, "status"));
    remark_->setObjectName("Label9");
}

void OrderLines::MakeList()
{
    list_ = new Grid(Columns(), "autoid");
    list_->setObjectName("cxGrid4");
    list_->HideWhileEmpty({"is_gift", "sftc", "to_weigh"});
    list_->OfferFirstAndLastPage();
    list_->SetEmptyText("还没有点菜。轻触右边的菜品即可添加。");
    // The kitchen knows it.
    list_->SetTextColour([](const Row &line) { return line.Flag("is_saved") ? Colour::Caption : QColor(); });

    list_->SetColumnColour("cpsl", Colour::Alarm);

    QTableView &view = list_->View();
    MakeNarrow(view, nameColumn);

    list_->OnChosen([this] { ShowRemark(); });
    // The result of OfKey is dereferenced untested, so a key may stand here only if OfKey has a
    // command for it.
    for (const int key : {Qt::Key_Plus, Qt::Key_Minus, Qt::Key_Slash})
        list_->OnKey(key, [=, this] { onCommand(*LineCommands::OfKey(key)); });
    OfferMenu(view, [this](PopupMenu &menu) {
        if (const OrderLine *line = Current()) LineCommands::Fill(menu, *line, onCommand);
    });
}

void OrderLines::ShareKeysWith(QLineEdit &search)
{
    ShareKeys(search, list_->View());
    // A barcode is looked for also when a line was tapped last.
    for (int digit = 0; digit <= 9; ++digit)
        list_->OnKey(Qt::Key_0 + digit, [=, &search] {
            search.setFocus();
            search.setText(QString::number(digit));
        });
}

QWidget *OrderLines::Pager() const { return list_->Pager(); }

void OrderLines::ShowOrder()
{
    Rows rows;
    // The size is read before the row is added, so the first line gets place 1. The place is only
    // for show; lines are found again by autoid.
    for (const OrderLine &line : order_.lines)
        rows.push_back(ChangedRow(RowOf(line), {{"place", int(rows.size()) + 1}}));
    list_->GoOnAfter([&] { list_->SetRows(std::move(rows)); }); // only a deleted line is gone
    sums_->Set("本单数量：", order_.TotalQuantity().Shortest());
    sums_->Set("金额：", order_.Amount().Shortest());
}

void OrderLines::GoToNewest()
{
    if (order_.lines.empty()) return;
    list_->GoTo(QString::number(order_.lines.back().position));
    list_->View().scrollToBottom();
}

const OrderLine *OrderLines::Current() const
{
    // The row only lends its autoid; the line itself comes from the order, so callers see its
    // present values and not the texts of the list.
    const auto row = list_->Current();
    return row ? order_.Find(row->Int("autoid")) : nullptr;
}

void OrderLines::ShowRemark()
{
    const OrderLine *line = Current();
    remark_->setText(line ? LineCommands::Remark(*line) : QString());
    onChosen();
}

} // namespace tapfront
