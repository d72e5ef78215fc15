#pragma once

#include "core/database.h"

// A row as a window shows it: a warehouse, a partner, a table, a dish.
struct Named {
    QString code, name;
};

// Throws unless the table still has these rows, and keeps them until the commit.
// The name counts too where one is given: a new row may have drawn the code of a deleted one.
void HoldAsNamed(Transaction &change, const QString &table, const std::vector<Named> &rows);
