#pragma once

#include "rules/tables/table_state.h"

#include <QString>

// The table that a command works on: copied from the map when the command starts, since the map goes on refreshing.
struct TableChoice {
    QString code;        // c_ctxx.ctxx_bh; empty: no table chosen
    QString displayName; // as the operator sees it; the table lock goes by it
    QString bill;        // its open bill, empty on a free table
    TableState state = TableState::Free;
    int guests = 0;
};
