/*
 * Turns settlement lines into grid rows and sets how a grid reacts to the operator: rows that can
 * be ticked, or a list that is only looked at.
 */
#include "screens/settlement/till_lists.h"

#include "core/made_row.h"

#include <QTableView>

namespace {

// The grid must already contain its table view, since the result is dereferenced at once.
QTableView &ViewOf(const Grid &grid) { return *grid.findChild<QTableView *>(); }

} // namespace

Row RowOf(const SettlementLine &line)
{
    // The keys are the names by which grid columns find their values, so a renamed key must be
    // renamed there, too.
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

void LetTick(Grid &grid, std::function<Row(const Row &row)> toggle)
{
    // The toggle function gets the current row and returns the one to put in its place. Without a
    // current row nothing happens.
    const auto tick = [&grid, toggle = std::move(toggle)] {
        if (const auto row = grid.Current()) grid.ReplaceCurrent(toggle(*row));
    };
    grid.OnKey(Qt::Key_Space, tick);
    grid.OnKey(Qt::Key_Return, tick);
    QObject::connect(&ViewOf(grid), &QTableView::clicked, &grid, [&grid, tick](const QModelIndex &cell) {
        // Only a click on a check box column ticks; a click elsewhere just chooses the row.
        if (grid.Columns()[size_t(cell.column())].Shows<CheckBox>()) tick();
    });
}

void LetOnlyRead(Grid &grid)
{
    // Both settings are needed: without the second, a click or Tab would still take the keyboard
    // focus into the list.
    ViewOf(grid).setSelectionMode(QTableView::NoSelection);
    ViewOf(grid).setFocusPolicy(Qt::NoFocus);
}
