#include "memberhall/tfmain.h"

#include "core/tdm.h"
#include "memberhall/link_status.h"
#include "screens/staff/member_program.h"
#include "ui/forms/bar_button.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"

#include <QCloseEvent>
#include <QScopeGuard>
#include <QStackedWidget>
#include <QTimer>

namespace memberhall {

TFmain::TFmain() : stack_(new QStackedWidget)
{
    setObjectName("TFmain");
    setWindowTitle(memberhallProgram.Title());
    resize(1200, 680);
    auto *page = new QWidget;
    page->setObjectName("page");
    auto *rows = new QVBoxLayout(page);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setSpacing(0);
    rows->addWidget(MakeTopBar());
    rows->addWidget(stack_, 1);
    rows->addWidget(MakeStatusBar());
    setCentralWidget(page);
    OnKey(this, Qt::Key_Escape, [this] { close(); });
    Start(MainEntries().front());
}

QWidget *TFmain::MakeTopBar()
{
    auto *bar = new QWidget;
    bar->setProperty("role", "surface");
    bar->setAttribute(Qt::WA_StyledBackground);
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(8, 4, 8, 4);
    for (const MainEntry &entry : MainEntries()) {
        buttons_[&entry] = AddBarButton(row, entry.caption, entry.icon, [this, &entry] { Start(entry); });
        buttons_[&entry]->setCheckable(true);
    }
    row->addStretch();
    AddBarButton(row, "退出系统", "leave", [this] { close(); });
    return bar;
}

QWidget *TFmain::MakeStatusBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("statusBar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(14, 2, 14, 4);
    row->setSpacing(24);
    row->addWidget(new ShownText("当前操作员：" + DM().login.OperatorName));
    row->addWidget(new LinkStatus);
    row->addStretch();
    auto *clock = new QLabel;
    row->addWidget(clock);
    const auto showTime = [clock] { clock->setText(QDateTime::currentDateTime().toString("yyyy年MM月dd日 HH:mm")); };
    showTime();
    auto *timer = new QTimer(clock);
    timer->callOnTimeout(clock, showTime);
    timer->start(1000);
    return bar;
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
    shown_ = &entry;
}

void TFmain::closeEvent(QCloseEvent *event)
{
    if (event->spontaneous() && IsCommandRunning()) return event->ignore();
    event->setAccepted(memberhallProgram.MayEnd());
}

} // namespace memberhall
