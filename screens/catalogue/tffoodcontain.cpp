/*
 * Lets the user put together the components of a dish or set menu from two grids. The kind given
 * at construction decides the wording, the filter and the candidates. Buttons, keys and double
 * clicks all end in the same few methods, which read the current row of one grid and rewrite the
 * rows of the other. The chosen grid is the only store of the result: it starts with the rows
 * handed in, and Run returns what it holds at the end.
 */
#include "screens/catalogue/tffoodcontain.h"

#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/stock/goods_types.h"
#include "screens/catalogue/tffoodcontainedit.h"
#include "ui/forms/boxes.h"
#include "ui/lists/list_filters.h"
#include "ui/theme/theme.h"

#include <QGroupBox>
#include <QPushButton>

tffoodcontain::tffoodcontain(Database &db, DishComponent::Kind kind, const QString &dish, Rows components)
    : TFbaseform(kind == DishComponent::Dish ? "套餐组合成份设置" : "菜品组合成份设置"), kind_(kind)
{
    auto *page = new QHBoxLayout(this);
    page->setContentsMargins(18, 14, 18, 18);
    page->addWidget(MakeCandidates(db, dish), 1);
    auto *between = new QVBoxLayout;
    between->addStretch();
    // This helper lives only as long as the constructor, so it may capture by reference. The
    // button's own handler runs later and therefore copies the action.
    const auto add = [&](const QString &icon, const QString &hint, void (tffoodcontain::*action)()) {
        QPushButton *button = AddButton(between, "", [this, action] { (this->*action)(); });
        button->setIcon(ThemeIcon(icon));
        button->setToolTip(hint);
    };
    add("page-on", "增加", &tffoodcontain::AddComponent);
    add("page-back", "删除", &tffoodcontain::RemoveComponent);
    between->addStretch();
    page->addLayout(between);
    page->addWidget(MakeChosen(std::move(components)), 1);
    resize(1180, 620);
}

Rows tffoodcontain::Run()
{
    // The result of exec is ignored on purpose: there is no way to cancel, so leaving with Esc
    // keeps the changes just as the close button does.
    exec();
    return chosen_->AllRows();
}

QWidget *tffoodcontain::MakeCandidates(Database &db, const QString &dish)
{
    const bool dishes = kind_ == DishComponent::Dish;
    const QString what = dishes ? "菜品" : "物料";
    auto *group = new QGroupBox("待选" + what + "信息");
    auto *column = new QVBoxLayout(group);
    candidates_ = new Grid({{"编号", "cpcf_cfbh", PlainText{}, Footer::Count},
                            {what + "名称", "name"},
                            {"计量单位", "dw"},
                            {"成本价", "cb", Amount{}}},
                           "cpcf_cfbh");
    candidates_->SetEmptyText("没有找到" + what + "。");
    candidates_->OnKey(Qt::Key_Return, [this] { AddComponent(); });
    candidates_->OnDoubleClick([this] { AddComponent(); });

    // Runs later than this method, when the filter wants its options, so the kind is copied. The
    // database is a reference and has to outlive the dialog.
    const auto types = [&db, dishes] {
        return dishes ? OptionsOf(DishCategories(db).List(), "cpxl_bh", "cpxl_mc")
                      : OptionsOf(GoodsTypes(db).List(), "splx_bh", "splx_mc");
    };
    auto *line = new QHBoxLayout;
    auto *filters = new ListFilters(*candidates_, {{dishes ? "菜品分类：" : "物料类型：", "所有分类", "type", types}},
                                    ListSearch{what + "查找：", {"cpcf_cfbh", "mnemonic", "name", "barcode"}});
    filters->Load();
    line->addWidget(filters, 1);
    AddButton(line, "增加", [this] { AddComponent(); });
    column->addLayout(line);
    column->addWidget(candidates_);
    candidates_->SetRows(Dishes(db).Components(kind_, dish));
    return group;
}

QWidget *tffoodcontain::MakeChosen(Rows components)
{
    const QString what = kind_ == DishComponent::Dish ? "菜品" : "物料";
    auto *group = new QGroupBox("已选" + what + "信息");
    auto *column = new QVBoxLayout(group);
    chosen_ = new Grid({{"编号", "cpcf_cfbh", PlainText{}, Footer::Count},
                        {what + "名称", "name"},
                        {"计量单位", "dw"},
                        {"数量", "cpcf_cfsl", Shortest{}},
                        {"成本价", "cb", Amount{}}},
                       "cpcf_cfbh");
    chosen_->SetEmptyText("在左侧选择" + what + "，按“增加”可以添加到这里。");
    chosen_->OnKey(Qt::Key_Delete, [this] { RemoveComponent(); });
    chosen_->OnDoubleClick([this] { RemoveComponent(); });
    chosen_->SetRows(std::move(components));

    auto *line = new QHBoxLayout;
    line->addWidget(new ListFilters(*chosen_, {}, ListSearch{"输入" + what + "查找：", {"cpcf_cfbh", "name"}}), 1);
    AddButton(line, "删除", [this] { RemoveComponent(); });
    AddButton(line, "清空", [this] { Clear(); });
    AddButton(line, "关闭", [this] { accept(); });
    column->addLayout(line);
    column->addWidget(chosen_);
    return group;
}

void tffoodcontain::AddComponent()
{
    const auto candidate = candidates_->Current();
    if (!candidate) return;
    // A reference to the grid's own rows, and the iterator found below points into them. Neither
    // may be used once the grid has been given new rows.
    const Rows &all = chosen_->AllRows();
    const auto old = std::ranges::find(all, candidate->Text("cpcf_cfbh"),
                                       [](const Row &row) { return row.Text("cpcf_cfbh"); });
    const bool isNew = old == all.end();
    // A component that was already chosen is taken from the right grid, so the question starts
    // with its present quantity. With 2 chosen and 3 entered, the result is 3 and not 5, and no
    // second row with the same code appears.
    DishComponent component = DishComponent::From(isNew ? *candidate : *old);
    using Occasion = tffoodcontainedit::Occasion;
    const auto quantity = tffoodcontainedit(component, isNew ? Occasion::Add : Occasion::Change).AskQuantity();
    if (!quantity) return;
    component.quantity = *quantity;
    if (isNew) return chosen_->Add(component.AsRow());
    // The change is made in a copy, because the rows are only readable through the grid. The
    // position is kept: if the component is the second row, old - all.begin() is 1 and changed[1]
    // is replaced.
    Rows changed = all;
    changed[size_t(old - all.begin())] = component.AsRow();
    chosen_->SetRows(std::move(changed));
}

void tffoodcontain::RemoveComponent()
{
    if (chosen_->Current()) chosen_->RemoveCurrent();
}

void tffoodcontain::Clear()
{
    // An empty list is left alone without a question; otherwise only a clear confirmation empties
    // it.
    if (!chosen_->AllRows().empty() && ShowCautionBox("确定要清空已经选择的组合成份信息吗？") == BoxAnswer::Confirmed)
        chosen_->SetRows({});
}
