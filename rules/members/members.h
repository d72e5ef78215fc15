#pragma once

#include "core/database.h"

// Whom a search finds.
struct MemberSearch {
    bool onlyUsable = true;
    bool withWalkIn = false; // the member 000000, who stands for everybody else
};

QString MemberStateName(int state); // "可用" …

// c_hygl: the members. Their rows come with the name of their level (hyjb_mc), their state (hyztmc) and hasPassword, never the password.
class Members {
public:
    explicit Members(Database &db) : db_(db) {}

    // By part of a card number, name or initials, or of a sub-card's number.
    Rows Search(const QString &typed, const MemberSearch &whom = {}) const;
    std::optional<Row> ByCard(const QString &cardNumber) const; // a usable one
    QByteArray Photo(const QString &member) const;              // JPEG; empty: none
    bool PasswordIs(const QString &member, const QString &typed) const;

private:
    Database &db_;
};
