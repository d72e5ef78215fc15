/*
 * Lets the user pick one discount plan and shows its overall rate and special rules beside the
 * list. Choosing a row runs ShowPlan, which deals the plan's rules out to the three vectors that
 * the tab lists are built on. Confirm accepts the dialog, and Run then gives back the code of the
 * chosen plan, or nothing after a cancel.
 */
#include "frontdesk/settlement/tfsettlement_plan_agio.h"

#include "ui/boxes.h"
#include "ui/entry_fields.h"

#include <QGridLayout>
#include <QTabWidget>

namespace {

// A condition shows its value only while its flag is set: with sftjje off, a stored tjje of 100
// leaves the cell blank.
std::vector<ItemColumn<DiscountRule>> RuleColumns(const QString &item)
{
    using Column = ItemColumn<DiscountRule>;
    return {
        {item, Column::Wide, [](const DiscountRule &rule) { return rule.xmmc; }},
        {"折扣比例", Column::Number, [](const DiscountRule &rule) { return rule.dzbl.Shortest(); }},
        {"消费满多少元开始打折", Column::Number, [](const DiscountRule &rule) { return rule.sftjje ? rule.tjje.Shortest() : QString(); }},
        {"消费某个项目后打折", Column::Text, [](const DiscountRule &rule) { return rule.sftjxm ? rule.tjxmmc : QString(); }},
    };
}

} // namespace

// plans_ is a reference and row numbers index it, so the caller's vector must stay alive and
// unchanged until Run has returned.
tfsettlement_plan_agio::tfsettlement_plan_agio(const std::vector<DiscountPlan> &plans) : TFbaseform("折扣方案选择"), plans_(plans)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    page->addLayout(sides, 1);
    using Column = ItemColumn<DiscountPlan>;
    sides->addWidget(
        list_ = new ItemList<DiscountPlan>(plans, {{"优惠方案", Column::Wide, [](const DiscountPlan &plan) { return plan.yhfa_mc; }}}), 3);
    sides->addWidget(MakeRules(), 8);
    list_->SetEmptyText("现在没有可以使用的优惠方案");
    list_->onChosen = [this] { ShowPlan(); };
    list_->onEnter = [this] { Confirm(); };

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(buttons);
    page->addLayout(buttons);
    resize(860, 440);
}

QWidget *tfsettlement_plan_agio::MakeRules()
{
    auto *panel = new QWidget;
    auto *page = new QVBoxLayout(panel);
    page->setContentsMargins(0, 0, 0, 0);
    auto *top = new QGridLayout;
    AddRow(top, "整单折扣比例：", rate_ = new ShownText)->addWidget(new ShownText("(1表示不打折，0.8表示打八折)"), 1);
    rate_->setProperty("role", "footer");
    page->addLayout(top);

    auto *tabs = new QTabWidget;
    // The order of the tabs is the index into pages_, and ShowPlan files rules there by yhlx 0, 1
    // and 2.
    for (int kind = 0;
         const auto &[tab, item] :
         {std::pair{"对菜品大类特殊折扣", "菜品大类"}, {"对菜品小类特殊折扣", "菜品小类"}, {"对单个菜品项目特殊折扣", "菜品项目"}}) {
        Page &rules = pages_[kind++];
        tabs->addTab(rules.list = new ItemList<DiscountRule>(rules.rules, RuleColumns(item)), tab);
    }
    page->addWidget(tabs, 1);
    return panel;
}

void tfsettlement_plan_agio::ShowPlan()
{
    // A negative row cast to size_t would become a huge index.
    if (list_->Chosen() < 0) return;
    const DiscountPlan &plan = plans_[size_t(list_->Chosen())];
    rate_->setText(plan.yhfa_zddzbl.Shortest());
    for (Page &page : pages_) page.rules.clear();
    // Clamped to the three pages: a yhlx of 5 lands in the last tab, -1 in the first.
    for (const DiscountRule &rule : plan.rules) pages_[std::clamp(rule.yhlx, 0, 2)].rules.push_back(rule);
    for (Page &page : pages_) page.list->ShowItems();
}

void tfsettlement_plan_agio::Confirm()
{
    // Run indexes plans_ without a check of its own and relies on this one.
    if (list_->Chosen() >= 0) accept();
    else ShowMessageBox("请选择将要使用的优惠方案！");
}

std::optional<QString> tfsettlement_plan_agio::Run()
{
    list_->ShowItems();
    list_->setFocus();
    return exec() == Accepted ? std::optional(plans_[size_t(list_->Chosen())].yhfa_bh) : std::nullopt;
}
