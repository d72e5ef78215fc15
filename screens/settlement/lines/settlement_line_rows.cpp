/*
 * Turns settlement lines into rows for a grid, one for one and in the same order. The field names
 * are what ties a value to its column, so a name changed here must change in the grids' columns
 * too.
 */
#include "screens/settlement/lines/settlement_line_rows.h"

#include "core/made_row.h"

Row RowOf(const SettlementLine &line)
{
    // Some fields have no column in SettlementLines: autoid is its key, and hykkclx goes along as
    // a number because the colour of a row depends on whether it is 0.
    return MakeRow({{"autoid", line.position},
                    {"isselect", line.isTicked},
                    {"cpztmc", line.StateName()},
                    {"ctmc", line.tableName},
                    {"cpmc", line.name},
                    {"cpdw", line.unit},
                    {"cpdj", line.price},
                    {"cpdzl", line.rate},
                    {"cpsl", line.quantity},
                    {"cpzje", line.amount},
                    {"cpxlmc", line.categoryName},
                    {"jdr", line.takenBy},
                    {"hykkclx", int(line.coveredBy)}});
}

Rows RowsOf(const std::vector<SettlementLine> &lines)
{
    Rows rows;
    for (const SettlementLine &line : lines) rows.push_back(RowOf(line));
    return rows;
}
