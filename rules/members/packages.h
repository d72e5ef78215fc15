#pragma once

#include "core/database.h"

#include <map>

// What is left on a member's count or time cards for one dish.
struct UsablePackage {
    QString cpbh, cpmc;  // dish
    bool isTime = false; // minutes, else portions
    bool isUnlimited = false;
    Money kysl; // left, unless it is unlimited
};

// c_hyjcjl: count and time cards that members have bought.
class Packages {
public:
    explicit Packages(Database &db) : db_(db) {}

    std::vector<UsablePackage> Usable(const QString &member) const;

    // Takes from the limited cards of each dish, the oldest first. Too little left is an error.
    struct Use {
        QString dish;
        bool isTime;
        auto operator<=>(const Use &) const = default;
    };
    static void DeductCountCards(Transaction &change, const QString &member, const std::map<Use, Money> &uses);

private:
    Database &db_;
};
