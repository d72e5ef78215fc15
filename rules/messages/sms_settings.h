#pragma once

#include "core/database.h"
#include "devices/sms_gateway.h"

// The messages that members get without anybody's doing.
enum class AutomaticSms { Birthday, TopUp, Spending };

struct SmsTemplate {
    bool isOn = false;
    QString text;   // with placeholders: "<会员姓名>"
    int choice = 0; // birthday: so many days ahead; spending: 0 all members, 1 who paid with stored value, 2 the others
};

// c_sms: the house's SMS account and its automatic messages. One row, which is made when it is missing.
class SmsSettings {
public:
    explicit SmsSettings(Sql &sql) : sql_(sql) {}

    SmsAccount Account() const;
    void SaveAccount(const SmsAccount &account, const SmsAccount &before); // what was changed since `before`

    SmsTemplate Template(AutomaticSms kind) const;
    void SaveTemplate(AutomaticSms kind, const SmsTemplate &message);
    void Switch(AutomaticSms kind, bool isOn); // its text stays

    // Whether this station logs the account in by itself: DataServer.ini [SMS] dl.
    static bool LogsInAtStart();
    static void SetLogsInAtStart(bool isOn);

private:
    void Update(const QString &assignments, const std::vector<SqlValue> &values);

    Sql &sql_;
};
