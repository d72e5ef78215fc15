/*
 * Shows the sums of a settlement from the gross price down to the amount due, with a small button
 * that opens the parts of the discount. The settlement is kept by reference: it has to outlive
 * this box, and its content may be replaced in place. The box doesn't notice changes by itself, so
 * ShowTotals has to be called after each one.
 */
#include "screens/settlement/settlement_totals.h"

#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/popup_menu.h"
#include "ui/theme/theme.h"

#include <QGridLayout>
#include <QToolButton>

SettlementTotals::SettlementTotals(const Settlement &settlement) : QGroupBox("账单"), settlement_(settlement)
{
    facts_ = new FactsPanel(1);
    facts_->findChild<QGridLayout *>()->setVerticalSpacing(0); // the payments below need the height
    gross_ = facts_->AddAmount({"消费总额："});
    deposit_ = facts_->AddAmount({"已收押金："});
    discounts_ = facts_->AddAmount({"优惠总额："});
    facts_->AddBeside(MakeBreakdown());
    charged_ = facts_->AddAmount({"挂账金额："});
    covered_ = facts_->AddAmount({"次时扣除："});
    auto *last = new FactsPanel(1);
    due_ = last->AddAmount({"应收金额：", {}, "alarm"}, 40);

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(9, 0, 9, 0); // in line with the payments
    rows->setSpacing(0);
    rows->addWidget(facts_);
    rows->addWidget(last);
}

QToolButton *SettlementTotals::MakeBreakdown()
{
    auto *button = new QToolButton;
    button->setObjectName("SpeedButton1");
    button->setProperty("role", "small");
    button->setIcon(ThemeIcon("arrow-down"));
    button->setToolTip("显示优惠明细信息");
    // A click must not take the focus from the field in which the cashier is typing.
    button->setFocusPolicy(Qt::NoFocus);
    OnClick(button, [this, button] {
        // The sums are fetched at the click, so the menu is right even if they changed since the
        // button was made.
        const SettlementSums &sums = settlement_.Sums();
        ShowPopupMenu(*button, button->mapToGlobal(QPoint(0, button->height())), [&](PopupMenu &menu) {
            menu.AddText("折扣优惠：" + sums.discount.Shortest());
            menu.AddText("免单优惠：" + sums.waived.Shortest());
            menu.AddText("抹零优惠：" + sums.roundOff.Shortest());
        });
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
    // The row appears only when something is covered. It is found by its caption, which must stay
    // the same as in the constructor.
    facts_->SetShown("次时扣除：", sums.covered != Money{});
    due_->setText(sums.due.Shortest());
}
