#pragma once

#include "rules/settlement/settlement_line.h"
#include "ui/lists/grid.h"

// The lines of a settlement for a Grid, the columns named as in the table; the key is their position, autoid.
Row RowOf(const SettlementLine &line);
Rows RowsOf(const std::vector<SettlementLine> &lines);
