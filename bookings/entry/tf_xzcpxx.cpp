/*
 * Lets the user search the catalogue and collect dishes for a booking. A change of the search text
 * queries the database and fills the left grid. Adding copies its current row, with quantity and
 * price, into the chosen lines, and their model's signals bring the totals up to date. The save
 * handler itself writes nothing: the result is read through Chosen().
 */
#include "bookings/entry/tf_xzcpxx.h"

#include "core/tdm.h"
#include "rules/catalogue/dish_search.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/quantity_edit.h"
#include "ui/lists/field_keys.h"

#include <QBoxLayout>
#include <QTableView>

namespace bookings {

namespace {
// Passed both when the panel is built and when a sum is set, so the two places cannot differ.
const QString quantitySum = "数量合计：", amountSum = "金额合计：";
} // namespace

TF_xzcpxx::TF_xzcpxx()
    : EditDialog("选择菜品", "菜品信息", "保存(F5)"),
      found_(new Grid({{"菜品编码", "cpxx_bh", PlainText{}, Footer::Count},
                       {"菜品名称", "cpxx_mc"},
                       {"菜品小类", "cpxl_mc"},
                       {"计价单位", "cpxx_dw"},
                       {"标准售价", "cpxx_bzdj", Amount{}}},
                      {})),
      chosen_(new DishLines),
      sums_(new FactsPanel(FactsPanel::OneRow, {{quantitySum, "0", "footer"}, {amountSum, "0.00", "footer"}}))
{
    // Must come before the check and the first search below, since search_ is null until then.
    AddSearch();
    NextColumn();
    AddChosen();
    Check(
        search_, [this] { return !chosen_->AllRows().empty(); }, "请选择要保存的菜品信息！");
    LeaveLogToRule();
    OnSave([] { return QString(); });
    Search();
}

void TF_xzcpxx::AddSearch()
{
    AddField("菜品类别：", new PickEdit({"", DishCategoryChoice().name}, [this] { return PickCategory(); }));
    search_ = AddField("查找菜品：", new SearchEdit);
    search_->setPlaceholderText("可以输入菜品编号、名称、名称简码查询");
    quantity_ = AddField("消费数量：", MakeQuantityEdit(Quantity::Whole(1)));
    isFree_ = AddFieldBeside(quantity_, new TickEdit("价格默认为0", false));
    AddButtonBeside(quantity_, "添加消费(F8)", [this] { AddDish(); });
    AddWide(found_);
    found_->setMinimumSize(500, 340);
    found_->SetEmptyText("没有找到符合条件的菜品。");

    // Qt does not support exceptions that leave a signal handler, so the query runs inside
    // ShowErrorsOf.
    connect(search_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { Search(); }); });
    SteerFrom(search_, found_);
    SteerFrom(quantity_, found_);
    OnEnter(quantity_, [this] { AddDish(); });
    found_->OnKey(Qt::Key_Return, [this] { AddDish(); });
    found_->OnDoubleClick([this] { AddDish(); });
}

void TF_xzcpxx::AddChosen()
{
    auto *bar = new QWidget;
    auto *buttons = new QHBoxLayout(bar);
    buttons->setContentsMargins(0, 0, 0, 0);
    AddButton(buttons, "修改菜品(F2)", [this] { chosen_->EditCurrent(); });
    AddButton(buttons, "删除菜品(F3)", [this] {
        if (chosen_->Current()) chosen_->RemoveCurrent();
    });
    buttons->addStretch();
    AddWide(bar);
    AddWide(chosen_);
    AddWide(sums_);
    chosen_->setMinimumSize(600, 390);

    const QAbstractItemModel *lines = chosen_->View().model();
    const auto showSums = [this] { ShowSums(); };
    connect(lines, &QAbstractItemModel::modelReset, sums_, showSums);
    connect(lines, &QAbstractItemModel::dataChanged, sums_, showSums);
}

void TF_xzcpxx::showEvent(QShowEvent *event)
{
    EditDialog::showEvent(event);
    // A spontaneous show comes from the window system, as after minimizing; then the focus stays
    // where the user left it.
    if (!event->spontaneous()) search_->setFocus();
}

std::optional<Option> TF_xzcpxx::PickCategory()
{
    const auto category = CategoryPicker().Pick();
    if (!category) return {};
    // The filter outlives this call, so it holds its own copy of the category. A cancelled picker
    // has returned above and leaves the former filter in force.
    found_->SetFilter([category = *category](const Row &dish) { return category.Holds(dish); });
    search_->setFocus();
    return Option{category->code, category->name};
}

void TF_xzcpxx::Search() { found_->SetFound(DishSearch(DM().db).All(search_->Value()), search_->Value()); }

void TF_xzcpxx::AddDish()
{
    const auto dish = found_->Current();
    if (!dish) return;
    // A quantity of zero counts as one. With the tick for a free dish the price is zero and is
    // marked as agreed, whatever the catalogue asks.
    if (quantity_->Value() == Quantity{}) quantity_->SetValue(Quantity::Whole(1));
    chosen_->AppendOrCountUp({.dish = SeenRow::From(*dish, "cpxx_bh"),
                              .quantity = quantity_->Value(),
                              .price = isFree_->Value() ? Money{} : dish->Amount("cpxx_bzdj"),
                              .name = dish->Text("cpxx_mc"),
                              .unit = dish->Text("cpxx_dw"),
                              .priceWasAgreed = isFree_->Value()});
    search_->selectAll(); // what is typed next is another dish, not its quantity
    if (!found_->View().hasFocus()) search_->setFocus();
}

void TF_xzcpxx::ShowSums()
{
    // Added up afresh from the rows each time, so edits and removals need no bookkeeping:
    // quantities 2 and 1.5 show 3.5. The unit of money appears only when there are lines.
    Quantity quantity;
    Money amount;
    for (const Row &line : chosen_->GetRows()) {
        quantity += line.Quantity("sl");
        amount += line.Amount("zje");
    }
    sums_->Set(quantitySum, quantity.Shortest());
    sums_->Set(amountSum, chosen_->GetRows().empty() ? amount.Text() : amount.Text() + "元");
}

} // namespace bookings
