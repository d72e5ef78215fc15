/*
 * Shows the lines of a settlement in a grid and three totals below it. The constructor builds
 * both, and ShowLines fills them. No link to the settlement is kept, so ShowLines has to be called
 * again after a change. The columns find their values by the field names that RowOf writes.
 */
#include "screens/settlement/lines/settlement_lines.h"

#include "screens/settlement/lines/settlement_line_rows.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/theme/palette.h"
#include "ui/touch/touch_screen.h"

#include <QHBoxLayout>

namespace {

// A function and not a constant, because the footer of the items depends on IsTouchScreen.
std::vector<Column> Columns()
{
    return {
        {"状态", "cpztmc"},
        {"餐台", "ctmc"},
        {"消费项目", "cpmc", PlainText{}, IsTouchScreen() ? Footer::Count : Footer::None},
        {"单位", "cpdw"},
        {"单价", "cpdj", Amount{}},
        {"折扣", "cpdzl", Shortest{}},
        {"数量", "cpsl", Shortest{}},
        {"金额", "cpzje", Amount{}},
        {"项目类型", "cpxlmc"},
        {"加单员工", "jdr"},
    };
}

} // namespace

SettlementLines::SettlementLines() : list_(new Grid(Columns(), "autoid"))
{
    list_->setObjectName("cxGrid4");
    list_->HideWhileEmpty({"jdr"});
    list_->ShowCurrentBold();
    list_->setToolTip("红色字体显示的项目，是要从会员卡上扣除的计次、计时项目");
    // A line with a value other than 0 gets the colour that the tooltip explains. For the others
    // the invalid QColor names no colour.
    list_->SetTextColour([](const Row &line) { return line.Int("hykkclx") != 0 ? Colour::Alarm : QColor(); });
    if (!IsTouchScreen()) {
        list_->SetColumnColour("cpdzl", Colour::Title);
        list_->SetColumnColour("cpzje", Colour::Alarm);
    }

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    page->addWidget(list_, 1);
    // Two panels, so that the counts can take the spare width while the total stays as narrow as
    // its text.
    auto *counts = new FactsPanel(FactsPanel::OneRow), *total = new FactsPanel(FactsPanel::OneRow);
    tables_ = counts->Add({"餐台总数量："});
    quantity_ = counts->Add({"消费总数量："});
    amount_ = total->Add({"消费总金额：", {}, "footer"});
    auto *sums = new QHBoxLayout;
    sums->addWidget(counts, 1);
    sums->addWidget(total);
    page->addLayout(sums);
}

void SettlementLines::ShowLines(const Settlement &settlement)
{
    list_->SetRows(RowsOf(settlement.Lines()));
    // Counted by bills: a settlement of three shows 3, however many lines they have.
    tables_->setText(QString::number(settlement.Bills().size()));
    quantity_->setText(settlement.TotalQuantity().Shortest());
    // This is the gross sum, not the due one that the guests' screen shows above the lines.
    amount_->setText(settlement.Sums().gross.Shortest());
}

void SettlementLines::LetOnlyRead() { list_->LetOnlyRead(); }
