#include "ui/program/tray_window.h"

#include "core/settings.h"
#include "ui/forms/commands.h"

#include <QApplication>
#include <QFileInfo>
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
    connect(&lookAround_, &QTimer::timeout, this, &TrayWindow::LookAround);
    lookAround_.start(std::chrono::seconds(1));
    connect(&tray_, &QSystemTrayIcon::activated, this, [this](QSystemTrayIcon::ActivationReason reason) {
        if (reason == QSystemTrayIcon::DoubleClick) ShowWindow();
    });
}

void TrayWindow::LookAround()
{
    // Without its folder it would only be in the way of the next copy of the suite there.
    if (!QFileInfo::exists(ProgramFolder())) QApplication::exit(0);
    if (isActiveWindow()) waitsForTray_ = false;
    if (!waitsForTray_ || !QSystemTrayIcon::isSystemTrayAvailable()) return;
    waitsForTray_ = false;
    hide();
}

void TrayWindow::OpenInBackground()
{
    tray_.show();
    if (QApplication::arguments().contains("--show")) return ShowWindow(); // somebody wants to see it
    if (QSystemTrayIcon::isSystemTrayAvailable()) return;
    setAttribute(Qt::WA_ShowWithoutActivating); // somebody may be logging in at the front desk
    waitsForTray_ = true;
    show();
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
