/*
 * Lays out how the guests pay: the cash box on top, three tabbed pages under it and the button
 * that starts the settlement. The fields come from PaymentPanel and are only arranged here. The
 * ticks and the note go into a separate widget, which the window must place itself, since it has
 * no parent until then.
 */
#include "tapfront/settlement/tender_pages.h"

#include "ui/forms/money_edit.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_button.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QStackedWidget>

namespace tapfront {

TenderPages::TenderPages(Settlement &settlement) : PaymentPanel(settlement), extras_(new QWidget)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    page->addLayout(MakeCash("现金支付：", FactsSideBySide));
    AddPages(*page);
    auto *settle = new TouchButton("Button7", "开始结账", "settle");
    settle->MakeMain();
    connect(settle, &QToolButton::clicked, this, [this] { onEnter(); });
    page->addWidget(settle);

    auto *row = new QHBoxLayout(extras_);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(14);
    AddTicks(*row);
    row->addLayout(MakeNote(), 1);
}

void TenderPages::AddPages(QBoxLayout &page)
{
    auto *tabs = new QHBoxLayout;
    auto *pages = new QStackedWidget;
    pages_ = pages;
    auto *group = new QButtonGroup(this);
    const auto add = [&](const char *name, const QString &caption, QWidget *content) {
        // Each tab holds on to its own page, so the order of the tabs can change without any
        // numbers to adapt.
        QPushButton *tab = PageButton(name, caption, [=] { pages->setCurrentWidget(content); });
        tab->setProperty("role", "tab");
        tab->setCheckable(true);
        // The first tab finds the stack still empty and starts checked, matching the page that
        // QStackedWidget shows first. The button group then keeps just one checked.
        tab->setChecked(pages->count() == 0);
        group->addButton(tab);
        tabs->addWidget(tab);
        pages->addWidget(content);
    };
    auto *keys = new Keypad(Keypad::Calculator, &Cash());
    keys->FillItsPlace();
    add("Button2", "现金结账", keys);
    add("Button3", "联合结账", MakeTenders());
    add("Button4", "付款、发票明细", MakeDetails());
    page.addLayout(tabs);
    page.addWidget(pages, 1);
}

} // namespace tapfront
