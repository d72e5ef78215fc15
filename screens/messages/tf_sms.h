#pragma once

#include "screens/messages/sms_panel.h"
#include "ui/forms/tfbaseform.h"

// The SMS panel as a window. The queue is sent only while it is open.
class TF_SMS : public TFbaseform {
public:
    explicit TF_SMS(tdm &dm, std::function<void(const QString &status)> onLogin = {});

    void GuardSending(); // each way to send asks for its right at the front desk
    int exec() override;

private:
    SmsPanel *panel_;
};
