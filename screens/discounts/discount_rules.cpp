/*
 * Shows and edits the special rates of one kind within a discount plan. The constructor picks the
 * rules of its kind out of the full set, and from then on the grid is the one place where they are
 * kept. Add, Change and Remove alter grid rows, and Value turns the rows back into rules for the
 * plan to save. No method here writes to the database.
 */
#include "screens/discounts/discount_rules.h"

#include "screens/discounts/tfagioplanedit.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QHBoxLayout>
#include <QPushButton>

DiscountRules::DiscountRules(Database &db, int kind, const Rows &rules, const SetupVariant &variant)
    : db_(db), kind_(kind), variant_(variant)
{
    const QString basics = "基本折扣", conditions = "折扣条件";
    // The kind is used as an index: 0 is a big category, 1 a small one and 2 a dish. The order
    // must match the tabs that create these pages; value() gives an empty caption for a number out
    // of range.
    const QStringList names{"菜品大类名称", "菜品小类名称", "菜品名称"};
    grid_ = new Grid({{names.value(kind), "xmmc", PlainText{}, Footer::Count, basics},
                      {"折扣比例", "yhfamx_dzbl", Amount{}, Footer::None, basics},
                      {"消费满多少元开始打折", "yhfamx_tjje", Amount{}, Footer::None, conditions},
                      {"消费某个项目后打折", "tjxmmc", PlainText{}, Footer::None, conditions}},
                     "yhfamx_xmbh");
    grid_->SetEmptyText("没有特殊折扣，点击“添加”可以新增。");
    Rows own;
    // The incoming rows cover all kinds, so without this filter a rule would show up on every tab
    // and be saved once for each.
    std::ranges::copy_if(rules, std::back_inserter(own),
                         [kind](const Row &rule) { return rule.Int("yhfamx_yhlx") == kind; });
    grid_->SetRows(std::move(own));
    // The keys are bound only for variants that want them; double click and the buttons work in
    // any case.
    if (variant.gridKeys) {
        grid_->OnKey(Qt::Key_Return, [this] { Change(); });
        grid_->OnKey(Qt::Key_Delete, [this] { Remove(); });
    }
    grid_->OnDoubleClick([this] { Change(); });

    auto *bar = new QHBoxLayout;
    const auto addButton = [&](const QString &caption, const QString &icon, void (DiscountRules::*action)()) {
        QPushButton *button = PlainButton(caption, [this, action] {
            (this->*action)();
            // The focus goes back to the grid after the action, cancelled or not, so the keyboard
            // can go on there.
            grid_->setFocus();
        });
        button->setIcon(ThemeIcon(icon));
        bar->addWidget(button);
    };
    addButton("添加", "plus", &DiscountRules::Add);
    addButton("修改", "pencil", &DiscountRules::Change);
    addButton("删除", "bin", &DiscountRules::Remove);
    bar->addStretch();
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 8, 0, 0);
    page->addLayout(bar);
    page->addWidget(grid_);
}

std::vector<DiscountRule> DiscountRules::Value() const
{
    // Rules are rebuilt from the rows at each call, so AsRow and From must carry the same fields
    // or an edit would lose data here.
    std::vector<DiscountRule> rules;
    for (const Row &row : grid_->AllRows()) rules.push_back(DiscountRule::From(row));
    return rules;
}

void DiscountRules::Add()
{
    // A new rule starts at 1, no discount, or at 0, free, depending on the variant.
    const DiscountRule start{.kind = kind_, .rate = Rate::Whole(variant_.specialRateStartsAtOne ? 1 : 0)};
    if (const auto rule = tfagioplanedit(db_, start, tfagioplanedit::Occasion::Add, variant_).AskRule())
        grid_->Add(rule->AsRow());
}

void DiscountRules::Change()
{
    const auto row = grid_->Current();
    if (!row) return;
    // The row is replaced only when the dialog returns a rule; after a cancel it stays as it was.
    if (const auto rule = tfagioplanedit(db_, DiscountRule::From(*row), tfagioplanedit::Occasion::Change, variant_)
                              .AskRule())
        grid_->ReplaceCurrent(rule->AsRow());
}

void DiscountRules::Remove()
{
    if (grid_->Current()) grid_->RemoveCurrent();
}
