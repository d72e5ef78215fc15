#pragma once

#include "core/database.h"

#include <QDateTime>

// c_khld: the calls that came in.
class CallerLog {
public:
    explicit CallerLog(Database &db) : db_(db) {}

    // Answers the caller's name: a member's, else that on a booking; empty when he is unknown or withholds his number.
    QString LogCall(const QString &number, const QDateTime &when);

    // The latest first. A pattern must fit the whole name or number: "%" stands for any text, "_" for one character.
    Rows List(const QString &from, const QString &to, const QString &pattern) const;
    void Remove(const Rows &calls);

private:
    Database &db_;
};
