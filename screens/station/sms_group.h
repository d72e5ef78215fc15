#pragma once

#include "rules/messages/sms_settings.h"
#include "ui/forms/entry_fields.h"

#include <QGroupBox>

#include <set>

class QPushButton;

// The SMS account and the automatic messages in the front desk's settings. The login test and the editors store at
// once.
class SmsGroup : public QGroupBox {
public:
    explicit SmsGroup(Database &db);

    void Load();
    void Save(Transaction &change) const; // what was changed here

private:
    void AddMessage(QGridLayout *rows, AutomaticSms kind, const QString &caption, const QString &link);
    bool EditTemplate(AutomaticSms kind); // false: it was cancelled
    void TestLogin();
    SmsAccount Typed() const;

    Database &db_;
    TextEdit *name_, *password_;
    ChoiceEdit *line_;
    QPushButton *test_;
    std::map<AutomaticSms, TickEdit *> switches_;

    // As they were read or stored.
    SmsAccount before_;
    std::set<AutomaticSms> wereOn_;
};
