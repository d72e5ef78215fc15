#pragma once

#include "screens/messages/sms_panel.h"
#include "ui/forms/tfbaseform.h"

#include <QSystemTrayIcon>

// The data server at work: it serves branches and sends the queued messages. It lives in the tray, where there is one.
class RelayWindow : public TFbaseform {
public:
    explicit RelayWindow(tdm &dm);

    void Open();
    void reject() override; // into the tray; without one it asks whether to end

    std::function<void()> onExit;

private:
    void ShowWindow();
    void Exit();

    SmsPanel *sms_;
    QSystemTrayIcon tray_;
};
