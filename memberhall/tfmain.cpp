/*
 * Shows one page at a time, chosen by the buttons of the top bar. Start checks the right and then
 * shows the entry's page or runs its window. A page is made at its first visit and kept; later
 * visits only load it again. shown_ steers the buttons, the reload after a window and the refresh
 * after an exchange.
 */
#include "memberhall/tfmain.h"

#include "core/clock.h"
#include "memberhall/link_status.h"
#include "screens/staff/member_program.h"
#include "screens/staff/operator_text.h"
#include "ui/forms/bar_button.h"

#include <QScopeGuard>
#include <QStackedWidget>
#include <QTimer>

namespace memberhall {

namespace {

QWidget *MakeClock()
{
    auto *clock = new QLabel;
    const auto showTime = [clock] { clock->setText(Now().toString("yyyy年MM月dd日 HH:mm")); };
    showTime();
    // The timer is a child of the label and ends with it.
    auto *timer = new QTimer(clock);
    timer->callOnTimeout(clock, showTime);
    timer->start(1000);
    return clock;
}

} // namespace

TFmain::TFmain() : MemberWindow(memberhallProgram), stack_(new QStackedWidget)
{
    for (const MainEntry &entry : MainEntries()) {
        buttons_[&entry] = AddBarButton(&TopBar(), entry.caption, entry.icon, [this, &entry] { Start(entry); });
        buttons_[&entry]->setCheckable(true);
    }
    SetContent(stack_);
    StatusBar().addWidget(new OperatorText);
    StatusBar().addWidget(new LinkStatus([this] {
        // Calling an empty function would throw, and most pages have no follow.
        if (pages_[shown_].follow) pages_[shown_].follow();
    }));
    StatusBar().addStretch();
    StatusBar().addWidget(MakeClock());
    // The first entry must have a page: Start uses shown_ after a window, and it is still null
    // here.
    Start(MainEntries().front());
}

void TFmain::Start(const MainEntry &entry)
{
    const auto buttons = qScopeGuard([this] { // only the shown page's button stays down, also after a refusal
        for (const auto &[each, button] : buttons_) button->setChecked(each == shown_);
    });
    if (!CheckRight(entry.right)) return;
    if (!entry.open) return ShowPage(entry);
    entry.open();
    ShowPage(*shown_); // joining a chain gives the members new numbers
}

void TFmain::ShowPage(const MainEntry &entry)
{
    if (pages_.contains(&entry)) {
        pages_[&entry].load();
    } else {
        const MainEntry::Page page = entry.makePage();
        stack_->addWidget(page.widget);
        pages_[&entry] = page;
    }
    stack_->setCurrentWidget(pages_[&entry].widget);
    stack_->currentWidget()->setFocus();
    // Set last, so if making or loading a page throws, the button of the old one stays down.
    shown_ = &entry;
}

} // namespace memberhall
