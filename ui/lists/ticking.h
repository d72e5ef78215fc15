#pragma once

#include "core/database.h"

// How the rows of a Grid are ticked. Space always does it, and so does a click or tap on the box.
struct Ticking {
    // The column with the box. Rows that come without it keep the tick that their key had.
    QByteArray field = "ticked";
    bool byRow = true; // a click anywhere in the row ticks it; the list knows no double click then
    bool byEnter = true;
    std::function<bool(const Row &row)> may = {};                  // other rows have no box
    std::function<void(const Row &row, bool ticked)> changed = {}; // after each change of a row's tick, whoever made it
};
