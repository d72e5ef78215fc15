#pragma once

#include "core/database.h"

// c_SMSzt: messages that wait to be sent. The telephone numbers in it can't be read by everybody.
class SmsQueue {
public:
    explicit SmsQueue(Sql &sql) : sql_(sql) {}

    void Add(const QString &phone, const QString &text, const QString &kind);

private:
    Sql &sql_;
};
