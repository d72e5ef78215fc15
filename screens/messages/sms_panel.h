#pragma once

#include "core/rights.h"
#include "core/tdm.h"
#include "rules/messages/sms_sender.h"
#include "rules/messages/sms_settings.h"
#include "ui/forms/entry_fields.h"

// The SMS account, the automatic messages and the ways to the other SMS windows. After a login it sends the queue.
class SmsPanel : public QWidget {
public:
    explicit SmsPanel(tdm &dm);

    void Open();  // queues the birthday greetings, and logs in where that is set
    void Close(); // stops sending

    std::function<void(const QString &status)> onLogin;
    Right toGroup, toMembers, history; // what the buttons ask for where an operator is logged in

private:
    QWidget *MakeAccount();
    QWidget *MakeMessages();
    QLayout *MakeButtons();
    SmsAccount Typed() const;
    void LoginClick();
    SmsGateway::Login Login();
    void ShowBalance(std::optional<int> messagesLeft);

    tdm &dm_;
    SmsAccount before_; // as it was read or stored
    TextEdit *name_, *password_;
    ChoiceEdit *line_;
    ShownText *state_, *balance_;
    std::unique_ptr<SmsSender> sender_;
};
