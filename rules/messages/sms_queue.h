#pragma once

#include "core/database.h"

struct QueuedSms {
    QString phone, text;
    QString kind; // "会员充值"
    qint64 id = 0;
};

// c_SMSzt: messages that wait to be sent. The telephone numbers in it can't be read by everybody.
class SmsQueue {
public:
    explicit SmsQueue(Sql &sql) : sql_(sql) {}

    void Add(const QString &phone, const QString &text, const QString &kind) { Add({{phone, text, kind}}); }
    void Add(const std::vector<QueuedSms> &messages);

    // Marks the next one that waits as sent. No other sender gets it, and it waits again unless the change is
    // committed.
    static std::optional<QueuedSms> Claim(Transaction &change, qint64 afterId);
    // After a refusal: it is tried again at growing distances. False when it has been tried often enough, and has
    // failed.
    bool TryLater(const QueuedSms &message);
    // Gives the messages that failed at a wrong number to the right one.
    void NumberCorrected(const QString &before, const QString &now);

private:
    Sql &sql_;
};
