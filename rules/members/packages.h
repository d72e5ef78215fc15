#pragma once

#include "core/database.h"

// What is left on a member's count or time cards for one dish.
struct UsablePackage {
    QString dish, name;
    bool isTime = false; // minutes, else portions
    bool isUnlimited = false;
    Quantity left;      // unless it is unlimited
    QString house = {}; // another one that sold it: only there it is used
};

// Portions or minutes of a dish that are paid for with a card.
struct PackageUse {
    QString dish;
    bool isTime;
    Quantity count;
};

// c_hyjcjl: count and time cards that members have bought.
class Packages {
public:
    explicit Packages(Database &db) : db_(db) {}

    std::vector<UsablePackage> Usable(const QString &member) const;

    // Takes from the limited cards of each dish, the oldest first. Too little left on them is an error.
    static void DeductCountCards(Transaction &change, const QString &member, std::vector<PackageUse> uses);
    // Gives back to the newest limited card of each dish and kind, if there is one. Each dish and kind stands once in
    // `uses`.
    static void RestoreCountCards(Transaction &change, const QString &member, const std::vector<PackageUse> &uses);

private:
    Database &db_;
};
