#pragma once

#include "core/database.h"

// A dish in a package, and how much of it the package holds.
struct PackageItem {
    QString dish, name; // its code
    Money price;
    bool inMinutes = false;   // measured in minutes, else in portions
    bool isUnlimited = false; // without a limit for some days
    int amount = 0;           // portions, minutes or those days
    int eachTime = 1;
    QString description; // all this in words
    qint64 dishId = 0;   // where it was chosen
    qint64 id = 0;       // of its row; 0 or less while it is new

    QString KindName() const { return inMinutes ? "计时" : "计次"; }
    QString InShort() const; // "啤酒12次"

    static PackageItem From(const Row &row);
    Row AsRow(qint64 id) const; // for a list, with the kind's name in lxmc
};
using PackageItems = std::vector<PackageItem>;

PackageItems PackageItemsOf(const Rows &rows);
