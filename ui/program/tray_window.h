#pragma once

#include "ui/forms/tfbaseform.h"

#include <QSystemTrayIcon>
#include <QTimer>

// The window of a program that works in the background. It lives in the tray, where there is one.
class TrayWindow : public TFbaseform {
public:
    void reject() override; // into the tray; without one it asks whether to end
    void ShowWindow();

protected:
    TrayWindow(const QString &title, std::function<void()> askToExit);

    void OpenInBackground(); // in the tray; without one it shows itself

    QSystemTrayIcon tray_;

private:
    void LookAround();

    const std::function<void()> askToExit_;
    QTimer lookAround_;
    bool waitsForTray_ = false; // shown only because there was none yet: a panel may start after this program
};
