#pragma once

#include "core/database.h"

// A dish in a package, and how much of it the package holds.
struct PackageItem {
    QString bh, mc;    // dish: code and name
    Money dj;          // its standard price
    bool lx = false;   // measured in minutes, else in portions
    bool xcxs = false; // without a limit for some days
    int xcxssl = 0;    // portions, minutes or those days
    int dckc = 1;      // taken each time
    QString bz;        // all this in words
    qint64 dish = 0;   // id of the dish, where it was chosen
    qint64 id = 0;     // of its row; 0 or less while it is new

    QString KindName() const { return lx ? "计时" : "计次"; }

    static PackageItem From(const Row &row); // its columns are named like the fields
    Row AsRow(qint64 id) const;              // for a list, with the kind's name in lxmc
};
using PackageItems = std::vector<PackageItem>;

PackageItems PackageItemsOf(const Rows &rows);
