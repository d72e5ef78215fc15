/*
 * Shows the lines of a settlement as a list that can't be edited, with three sums below it. The
 * list refers to the vector that Lines() gives and the sums are read from the same settlement, so
 * that object must outlive the widget. Nothing follows changes by itself: ShowLines has to be
 * called after each one, and it renews rows and sums together.
 */
#include "frontdesk/settlement/settlement_lines.h"

#include "frontdesk/settlement/figures.h"
#include "ui/entry_fields.h"
#include "ui/theme/palette.h"

#include <QHBoxLayout>

namespace {

using Column = ItemColumn<SettlementLine>;

// No column has a type function, so the model makes none editable; {} only holds its place where a
// colour follows.
std::vector<Column> Columns()
{
    return {
        {"状态", Column::Text, [](const SettlementLine &line) { return line.StateName(); }},
        {"餐台", Column::Text, [](const SettlementLine &line) { return line.ctmc; }},
        {"消费项目", Column::Wide, [](const SettlementLine &line) { return line.cpmc; }},
        {"单位", Column::Text, [](const SettlementLine &line) { return line.cpdw; }},
        {"单价", Column::Number, [](const SettlementLine &line) { return line.cpdj.Text(); }},
        {"折扣", Column::Number, [](const SettlementLine &line) { return line.cpdzl.Text(); }, {}, Colour::Title},
        {"数量", Column::Number, [](const SettlementLine &line) { return line.cpsl.Shortest(); }},
        {"金额", Column::Number, [](const SettlementLine &line) { return line.cpzje.Text(); }, {}, Colour::Alarm},
        {"项目类型", Column::Text, [](const SettlementLine &line) { return line.cpxlmc; }},
        {"加单员工", Column::Text, [](const SettlementLine &line) { return line.jdr; }},
    };
}

} // namespace

SettlementLines::SettlementLines(const Settlement &settlement)
    : settlement_(settlement), list_(new ItemList<SettlementLine>(settlement.Lines(), Columns()))
{
    list_->setObjectName("cxGrid4");
    list_->setToolTip("红色字体显示的项目，是要从会员卡上扣除的计次、计时项目");
    // An invalid colour leaves each column its own. Any card kind other than None colours the
    // whole row.
    list_->SetTextColour([](const SettlementLine &line) { return line.hykkclx == CardKind::None ? QColor() : Colour::Alarm; });

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    page->addWidget(list_, 1);
    auto *sums = new QHBoxLayout;
    sums->setSpacing(8);
    tables_ = AddFact(*sums, "餐台总数量：");
    quantity_ = AddFact(*sums, "消费总数量：");
    sums->addStretch();
    amount_ = AddFact(*sums, "消费总金额：", "footer");
    page->addLayout(sums);
}

void SettlementLines::ShowLines()
{
    // Keeps the chosen row where it can, so a refresh doesn't lose the operator's place.
    list_->ShowItems();
    tables_->setText(QString::number(settlement_.Bills().size()));
    quantity_->setText(settlement_.Quantity().Shortest());
    amount_->setText(settlement_.Sums().gross.Shortest());
}
