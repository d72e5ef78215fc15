/*
 * Builds the tray window: a tab for the branch service, one for text messages, a tick for starting
 * at login and a button to leave. Open brings it up in the background and then opens the message
 * panel. Exit asks first, closes that panel and hands over to onExit, which must be set by then.
 */
#include "dbrelay/relay_window.h"

#include "core/auto_start.h"
#include "dbrelay/service_panel.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

namespace {
const QString program = "dbrelay", title = "数据服务程序";
}

RelayWindow::RelayWindow(tdm &dm) : TrayWindow(title, [this] { Exit(); }), sms_(new SmsPanel(dm))
{
    setWindowIcon(ThemeIcon("server"));
    tray_.setIcon(windowIcon());
    auto *tabs = new QTabWidget;
    auto *startsAtLogin = new TickEdit("开机时自动启动", HasAutoStart(program));
    // Connected after the tick has its first value, so building the window changes no setting.
    connect(startsAtLogin, &QCheckBox::toggled, this,
            [](bool on) { ShowErrorsOf([on] { SetAutoStart(program, title, on); }); });
    auto *service = new ServicePanel;
    // toggled comes only on a change, so a tick that is already set isn't stored again.
    service->onSwitchedOn = [startsAtLogin] { startsAtLogin->setChecked(true); }; // branches rely on it from now on
    tabs->addTab(service, "连锁服务");
    tabs->addTab(sms_, "短信设置");
    // Each page must have its layout by now.
    for (int tab = 0; tab < tabs->count(); ++tab) tabs->widget(tab)->layout()->setContentsMargins(14, 14, 14, 14);
    auto *bar = new QHBoxLayout;
    bar->addWidget(startsAtLogin);
    bar->addStretch();
    AddButton(bar, "退出系统", [this] { Exit(); });
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 14);
    page->setSpacing(14);
    page->addWidget(tabs, 1);
    page->addLayout(bar);
    setMinimumWidth(520);
    tabs->setFocus(); // not the button that ends it
}

void RelayWindow::Open()
{
    OpenInBackground();
    ShowErrorsOf([this] { sms_->Open(); });
}

void RelayWindow::Exit()
{
    if (ShowLeaveBox("退出后分店将无法连接，排队的短信也不再由本程序发送。<br>确定要退出数据服务程序吗？") !=
        BoxAnswer::Confirmed)
        return;
    sms_->Close();
    onExit();
}
