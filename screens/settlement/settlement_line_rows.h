#pragma once

#include "rules/settlement/settlement_line.h"
#include "ui/lists/grid.h"

// The lines of a settlement for a Grid, under the names of their fields; the key is autoid.
Row RowOf(const SettlementLine &line);
Rows RowsOf(const std::vector<SettlementLine> &lines);
