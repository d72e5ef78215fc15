#pragma once

#include "core/database.h"
#include "core/date_range.h"

// c_SMSjl: one sending.
struct SmsRecord {
    QString numbers; // number, or one on each line
    QString text;
    QString result;
    QString kind;
};

class SmsRecords {
public:
    explicit SmsRecords(Database &db) : db_(db) {}

    void Add(const SmsRecord &record); // never throws: the message has gone anyway
    Rows Search(const DateRange &days, const QString &numberOrText) const;
    void Clear();

private:
    Database &db_;
};
