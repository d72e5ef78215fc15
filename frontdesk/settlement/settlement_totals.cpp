/*
 * Shows the money of a settlement in a grid, with a small button that splits the discount total
 * into its parts. The constructor only places the fields; ShowTotals fills them from the
 * settlement's sums and has to be called after each change. The menu reads the sums afresh at each
 * click.
 */
#include "frontdesk/settlement/settlement_totals.h"

#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/figures.h"
#include "ui/theme/theme.h"

#include <QGridLayout>
#include <QMenu>
#include <QToolButton>

SettlementTotals::SettlementTotals(const Settlement &settlement) : QGroupBox("账单"), settlement_(settlement)
{
    auto *rows = new QGridLayout(this);
    rows->setHorizontalSpacing(8);
    rows->setVerticalSpacing(4);
    // Captions stand in columns 0 and 3, amounts in 1 and 4, and only the amounts stretch. Column
    // 2 is left for the breakdown button.
    for (const int column : {1, 4}) rows->setColumnStretch(column, 1);
    rows->setColumnMinimumWidth(2, 34);
    gross_ = AddAmount(*rows, 0, 0, "消费总额：");
    deposit_ = AddAmount(*rows, 0, 3, "已收押金：");
    discounts_ = AddAmount(*rows, 1, 0, "优惠总额：");
    rows->addWidget(MakeBreakdown(), 1, 2);
    charged_ = AddAmount(*rows, 1, 3, "挂账金额：");
    covered_ = AddAmount(*rows, 2, 3, "次时扣除：");
    rows->setRowMinimumHeight(2, fontMetrics().height()); // the amount due stays where it is
    // AddAmount returns only the amount, so the caption is fetched from its cell to be hidden
    // along with it.
    coveredCaption_ = rows->itemAtPosition(2, 3)->widget();
    due_ = AddAmount(*rows, 3, 0, "应收金额：", "footer", 46);
    // Adding it again takes it out of its first cell and lets the large figure span columns 1 to
    // 4.
    rows->addWidget(due_, 3, 1, 1, 4);
}

QToolButton *SettlementTotals::MakeBreakdown()
{
    auto *button = new QToolButton;
    button->setObjectName("SpeedButton1");
    button->setProperty("role", "small");
    button->setIcon(ThemeIcon("arrow-down"));
    button->setToolTip("显示优惠明细信息");
    button->setFocusPolicy(Qt::NoFocus);
    OnClick(button, [this, button] {
        const SettlementSums &sums = settlement_.Sums();
        auto *menu = new QMenu(button);
        // popup returns at once, so the menu has to delete itself when it closes.
        menu->setAttribute(Qt::WA_DeleteOnClose);
        menu->addAction("折扣优惠：" + sums.discount.Shortest());
        menu->addAction("免单优惠：" + sums.waived.Shortest());
        menu->addAction("抹零优惠：" + sums.roundOff.Shortest());
        menu->popup(button->mapToGlobal(QPoint(0, button->height())));
    });
    return button;
}

void SettlementTotals::ShowTotals()
{
    const SettlementSums &sums = settlement_.Sums();
    gross_->setText(sums.gross.Shortest());
    deposit_->setText(sums.deposit.Shortest());
    discounts_->setText(sums.discounts.Shortest());
    charged_->setText(sums.charged.Shortest());
    covered_->setText(sums.covered.Shortest());
    for (QWidget *one : {coveredCaption_, static_cast<QWidget *>(covered_)}) one->setVisible(sums.covered != Money{});
    due_->setText(sums.due.Shortest());
}
