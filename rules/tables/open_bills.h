#pragma once

#include "core/database.h"

// The bills of guests who are still here (c_bkkd), and their lines.
class OpenBills {
public:
    explicit OpenBills(Database &db) : db_(db) {}

    void DropStrayLines(); // lines that belong to no bill

private:
    Database &db_;
};
