#pragma once

#include "screens/messages/sms_panel.h"
#include "ui/program/tray_window.h"

// The data server at work: it serves branches and sends the queued messages.
class RelayWindow : public TrayWindow {
public:
    explicit RelayWindow(tdm &dm);

    void Open();

    std::function<void()> onExit;

private:
    void Exit();

    SmsPanel *sms_;
};
