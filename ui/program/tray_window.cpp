#include "ui/program/tray_window.h"

#include "ui/forms/commands.h"

#include <QMenu>

TrayWindow::TrayWindow(const QString &title, std::function<void()> askToExit)
    : TFbaseform(title), askToExit_(std::move(askToExit))
{
    setWindowFlags(Qt::Window | Qt::WindowSystemMenuHint | Qt::WindowMinimizeButtonHint | Qt::WindowCloseButtonHint);
    auto *menu = new QMenu(this);
    OnCommand(menu->addAction("显示主窗口"), [this] { ShowWindow(); });
    OnCommand(menu->addAction("退出系统"), askToExit_);
    tray_.setContextMenu(menu);
    tray_.setToolTip(title);
    connect(&tray_, &QSystemTrayIcon::activated, this, [this](QSystemTrayIcon::ActivationReason reason) {
        if (reason == QSystemTrayIcon::DoubleClick) ShowWindow();
    });
}

void TrayWindow::OpenInBackground()
{
    tray_.show();
    if (QSystemTrayIcon::isSystemTrayAvailable()) return;
    setAttribute(Qt::WA_ShowWithoutActivating); // somebody may be logging in at the front desk
    show();
    setWindowState(Qt::WindowMinimized); // window managers don't hear it of a window that isn't there yet
}

void TrayWindow::ShowWindow()
{
    showNormal();
    raise();
    activateWindow();
}

void TrayWindow::reject()
{
    if (QSystemTrayIcon::isSystemTrayAvailable()) hide();
    else askToExit_(); // hidden, it could never be found again
}
