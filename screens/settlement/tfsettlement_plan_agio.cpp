/*
 * Lets the cashier choose a discount plan, with the plans on the left and the rules of the chosen
 * one on the right. Choosing a row makes ShowPlan fill the rate and the three rule grids; Enter, a
 * double click or the last button confirm. The plans are kept by reference, so the caller's vector
 * has to live as long as the dialog.
 */
#include "screens/settlement/tfsettlement_plan_agio.h"

#include "core/made_row.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

#include <QGridLayout>
#include <QTabWidget>

namespace {

// A condition that the rule doesn't need gives an empty cell, so that no meaningless amount or
// dish is shown.
Row RowOf(const DiscountRule &rule)
{
    return MakeRow({{"xmmc", rule.itemName},
                    {"dzbl", rule.rate},
                    {"tjje", rule.needsConsumption ? rule.consumption.Shortest() : QString()},
                    {"tjxmmc", rule.needsDish ? rule.dishName : QString()}});
}

} // namespace

tfsettlement_plan_agio::tfsettlement_plan_agio(const std::vector<DiscountPlan> &plans)
    : ChoiceDialog("折扣方案选择"), plans_(plans)
{
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    sides->addWidget(list_ = new Grid({{"优惠方案", "yhfa_mc"}}, "yhfa_bh"), 3);
    sides->addWidget(MakeRules(), 8);
    Page().addLayout(sides, 1);

    AddLastButtons([this] { Confirm(); });

    list_->SetEmptyText("现在没有可以使用的优惠方案");
    // Set before the rows arrive, so that a choice made while filling the list reaches ShowPlan
    // too. MakeRules has run by then and created what ShowPlan fills.
    list_->OnChosen([this] { ShowPlan(); });
    list_->OnKey(Qt::Key_Return, [this] { Confirm(); });
    list_->OnDoubleClick([this] { Confirm(); });
    Rows rows;
    for (const DiscountPlan &plan : plans) rows.push_back(MakeRow({{"yhfa_bh", plan.code}, {"yhfa_mc", plan.name}}));
    list_->SetRows(std::move(rows));
    resize(860, 440);
}

QWidget *tfsettlement_plan_agio::MakeRules()
{
    auto *panel = new QWidget;
    auto *page = new QVBoxLayout(panel);
    page->setContentsMargins(0, 0, 0, 0);
    auto *top = new QGridLayout;
    AddRow(top, "整单折扣比例：", rate_ = new ShownText({}, "footer"))
        ->addWidget(new ShownText("(1表示不打折，0.8表示打八折)"), 5);
    page->addLayout(top);

    auto *tabs = new QTabWidget;
    // The order of these tabs is the meaning of DiscountRule::kind: 0 is the first, 1 the second,
    // 2 the third. Moving a tab would put rules under the wrong heading.
    for (const auto &[tab, item] : {std::pair{"对菜品大类特殊折扣", "菜品大类"},
                                    {"对菜品小类特殊折扣", "菜品小类"},
                                    {"对单个菜品项目特殊折扣", "菜品项目"}}) {
        rules_.push_back(new Grid({{item, "xmmc"},
                                   {"折扣比例", "dzbl", Shortest{}},
                                   {"消费满多少元开始打折", "tjje"},
                                   {"消费某个项目后打折", "tjxmmc"}},
                                  "xmmc"));
        rules_.back()->LetOnlyRead();
        rules_.back()->SetEmptyText("没有特殊折扣");
        tabs->addTab(rules_.back(), tab);
    }
    page->addWidget(tabs, 1);
    return panel;
}

void tfsettlement_plan_agio::ShowPlan()
{
    const auto chosen = list_->Current();
    if (!chosen) return;
    // The search can't fail, because the rows were made from these same plans.
    const DiscountPlan &plan = *std::ranges::find(plans_, chosen->Text("yhfa_bh"), &DiscountPlan::code);
    rate_->setText(plan.billRate.Shortest());
    // The counter runs along with the grids, so each takes the rules of its own kind. A grid
    // without such rules is emptied, which removes those of the plan shown before.
    for (int kind = 0; Grid * grid : rules_) {
        Rows rows;
        for (const DiscountRule &rule : plan.rules)
            if (rule.kind == kind) rows.push_back(RowOf(rule));
        grid->SetRows(std::move(rows));
        ++kind;
    }
}

void tfsettlement_plan_agio::Confirm()
{
    if (list_->Current()) accept();
    else ShowMessageBox("请选择将要使用的优惠方案！");
}

std::optional<QString> tfsettlement_plan_agio::Run()
{
    list_->setFocus();
    // Confirm accepts only while a row is chosen, so there is a current row to read here.
    return exec() == Accepted ? std::optional(list_->Current()->Text("yhfa_bh")) : std::nullopt;
}
