#pragma once

#include "core/database.h"

#include <limits>

// Whom a search finds.
struct MemberSearch {
    bool onlyUsable = true;
    bool withWalkIn = false;                    // the member 000000, who stands for everybody else
    int most = std::numeric_limits<int>::max(); // that only contain the text
};

// c_hygl: the members. Their rows come with the name of their level (hyjb_mc) and of their state (hyztmc).
// Instead of the password they tell whether there is one (has_password). `exchanged` is for BalanceAge.
class Members {
public:
    explicit Members(Database &db) : db_(db) {}

    // By part of a card number, a name or its initials, or of a sub-card's number. Whoever's whole number or name it is
    // comes first.
    Rows Search(const QString &typed, const MemberSearch &whom = {}) const;
    // By his card or a sub-card: a usable one that has a level.
    std::optional<Row> ByCard(const QString &cardNumber) const;
    Row MustBeUsable(const QString &cardNumber) const; // the same; else throws what is wrong with the card
    QByteArray Photo(const QString &member) const;     // JPEG; empty: none
    // Guessing takes time, and each wrong one is logged.
    bool PasswordIs(const QString &member, const QString &typed) const;

private:
    std::optional<Row> OwnerOf(const QString &cardNumber) const;

    Database &db_;
};
