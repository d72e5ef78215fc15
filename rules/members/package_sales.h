#pragma once

#include "core/tdm.h"
#include "rules/members/package_item.h"

// What can be sold as a package, and what was.
class PackageSales {
public:
    explicit PackageSales(Sql &sql) : sql_(sql) {}

    Rows Plans() const; // those in use
    PackageItems ItemsOfPlan(const QString &plan) const;
    Rows Dishes(const QString &typed) const; // not disabled; by a part of code, name or mnemonic
    PackageItems PaidWith(const QString &movement) const;

    // The member gets a card for each item. `movement` paid for them; empty when they cost nothing.
    static void Store(Transaction &change, const QString &member, const PackageItems &items, const QString &movement,
                      const LoginState &login = DM().login);

private:
    Sql &sql_;
};
