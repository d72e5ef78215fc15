/*
 * Puts the cash fields, payment buttons, ticks and note that PaymentPanel makes into one column.
 * The buttons and the payment details share one place, and a tick box decides which of them is
 * visible.
 */
#include "frontdesk/settlement/tender_panel.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QGroupBox>
#include <QScreen>

namespace {

constexpr int leastForTallAmounts = 768;

} // namespace

TenderPanel::TenderPanel(Settlement &settlement) : PaymentPanel(settlement)
{
    auto *box = new QGroupBox("收款");
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(box);
    auto *page = new QVBoxLayout(box);
    page->setContentsMargins(9, 6, 9, 0);
    page->setSpacing(8);
    // The available height leaves out a taskbar: a screen of 768 pixels with a bar of 40 gives 728
    // and counts as low.
    const bool isLow = screen()->availableSize().height() < leastForTallAmounts;
    page->addLayout(MakeCash("现金收款：", isLow ? FactsSideBySide : FactsOneBelowTheOther));

    QWidget *tenders = MakeTenders(), *details = MakeDetails();
    // Matches the tick box, which starts unticked.
    details->hide();
    page->addWidget(tenders);
    page->addWidget(details, 1);

    auto *ticks = new QHBoxLayout;
    ticks->setSpacing(14);
    AddTicks(*ticks);
    auto *shows = new QCheckBox("显示付款、开发票明细");
    shows->setObjectName("checkbox2");
    shows->setFocusPolicy(Qt::NoFocus);
    connect(shows, &QCheckBox::toggled, this, [=](bool shown) {
        (shown ? tenders : details)->hide(); // first: a window that needs room for both leaves the full screen
        (shown ? details : tenders)->show();
    });
    ticks->addWidget(shows);
    ticks->addStretch();
    page->addLayout(ticks);
    page->addLayout(MakeNote());
    page->addStretch();
}
