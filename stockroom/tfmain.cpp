/*
 * Builds the main window around a tab control and decides how forms open and how the program ends.
 * Entries from the navigation and from the banner both go through Open, which checks the rights
 * and then shows a modal form or a tab. Escape, the leave button and the window's close button can
 * all lead to AskToEnd, where the open tabs are asked before the program itself.
 */
#include "stockroom/tfmain.h"

#include "core/moment_text.h"
#include "screens/staff/member_program.h"
#include "screens/staff/operator_text.h"
#include "stockroom/navigation.h"
#include "ui/forms/commands.h"
#include "ui/program/product_website.h"
#include "ui/theme/theme.h"

#include <QCloseEvent>
#include <QStatusBar>
#include <QTimer>

namespace stockroom {

TFmain::TFmain()
    : TFbaseform(stockroomProgram.Title()),
      AdvPageControl1(new DockTabs(new Navigation([this](const MenuEntry &entry) { Open(entry); }), "功能导航窗口"))
{
    setWindowFlags(Qt::Window);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 4, 0, 0);
    layout->setSpacing(0);
    AdvPageControl1->setCornerWidget(MakeBanner()); // beside the tabs: the lists need the height
    layout->addWidget(AdvPageControl1, 1);
    layout->addWidget(MakeStatusBar());
    resize(1280, 700);
}

QWidget *TFmain::MakeBanner()
{
    auto *banner = new QWidget;
    auto *row = new QHBoxLayout(banner);
    row->setContentsMargins(14, 0, 14, 8);
    const auto add = [&](const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new QToolButton;
        button->setText(caption);
        button->setIcon(ThemeIcon(icon));
        button->setIconSize({22, 22});
        button->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        button->setProperty("role", "small");
        // A click here leaves the focus in the form where the user is typing.
        button->setFocusPolicy(Qt::NoFocus);
        OnClick(button, std::move(action));
        row->addWidget(button);
    };
    // [=] copies the entry, so the button does not refer to the list that BannerEntries returned.
    for (const MenuEntry &entry : BannerEntries()) add(entry.caption, entry.icon, [=, this] { Open(entry); });
    if (!ProductWebsite().isEmpty()) add("公司网站", "website", OpenProductWebsite);
    add("退出系统", "leave", [this] { AskToEnd(); });
    return banner;
}

QWidget *TFmain::MakeStatusBar()
{
    auto *bar = new QStatusBar;
    bar->setSizeGripEnabled(false);
    bar->setContentsMargins(14, 0, 14, 0);
    bar->addWidget(new OperatorText);
    auto *clock = new QLabel;
    bar->addPermanentWidget(clock);
    const auto showTime = [clock] { clock->setText(SecondText()); };
    auto *timer = new QTimer(this);
    timer->callOnTimeout(this, showTime);
    timer->start(std::chrono::seconds(1));
    // The timer first fires after a second; without this call the clock would start out blank.
    showTime();
    return bar;
}

void TFmain::Open(const MenuEntry &entry)
{
    // An entry without rights passes, as all_of is true for an empty list. Otherwise the first
    // right that is refused ends the check.
    if (!std::ranges::all_of(entry.rights, [](const Right &right) { return CheckRight(right); })) return;
    // An entry without a form name runs as a modal dialog and is deleted when it closes. Others
    // hand their name and factory to the tabs, so whether to make a form is decided there.
    if (entry.formName.isEmpty()) std::unique_ptr<TFbaseform>(entry.make())->exec();
    else AdvPageControl1->Open(entry.formName, entry.make);
}

void TFmain::reject()
{
    if (TFbaseform *form = AdvPageControl1->Current()) form->reject();
    else AskToEnd();
}

// Page Up closes a window. In a form on a tab it turns the page of a list, and loses nobody his lines.
bool TFmain::event(QEvent *event)
{
    // The cast is reached only after the type check, since other events are no key events.
    // Accepting a ShortcutOverride makes Qt deliver the key as an ordinary key press instead of
    // triggering a shortcut.
    const bool isPageUp = event->type() == QEvent::ShortcutOverride &&
                          static_cast<QKeyEvent *>(event)->key() == Qt::Key_PageUp;
    if (!isPageUp || !AdvPageControl1->Current()) return TFbaseform::event(event);
    event->accept();
    return true;
}

void TFmain::closeEvent(QCloseEvent *event)
{
    // On a yes, accept() hides the window, so isHidden() below tells how the question ended.
    RunCommand([this] { AskToEnd(); });
    event->setAccepted(isHidden()); // else the program would live on without a window
}

// The tabs come first: if one of them refuses, the program's own question is not put.
void TFmain::AskToEnd()
{
    if (AdvPageControl1->MayCloseAll() && stockroomProgram.MayEnd()) accept();
}

} // namespace stockroom
