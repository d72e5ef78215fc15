/*
 * Builds the rows from which a Grid shows settlement lines, one row for each line and in the same
 * order, so that the grids need to know only the cell names and not the SettlementLine type.
 */
#include "screens/settlement/settlement_line_rows.h"

#include "core/made_row.h"

Row RowOf(const SettlementLine &line)
{
    // The state cell is worked out by StateName() when the row is made, so a row is a snapshot and
    // has to be built again after its line changes.
    return MakeRow({{"autoid", line.autoid},
                    {"isselect", line.isselect},
                    {"cpztmc", line.StateName()},
                    {"ctmc", line.ctmc},
                    {"cpmc", line.cpmc},
                    {"cpdw", line.cpdw},
                    {"cpdj", line.cpdj},
                    {"cpdzl", line.cpdzl},
                    {"cpsl", line.cpsl},
                    {"cpzje", line.cpzje},
                    {"cpxlmc", line.cpxlmc},
                    {"jdr", line.jdr},
                    {"hykkclx", int(line.hykkclx)}});
}

Rows RowsOf(const std::vector<SettlementLine> &lines)
{
    Rows rows;
    for (const SettlementLine &line : lines) rows.push_back(RowOf(line));
    return rows;
}
