/*
 * Turns settlement lines into grid rows and fits out existing grids with ticking, read-only
 * display and coloured columns. The grid functions work on the QTableView found among the grid's
 * children, so that view must exist before they are called. ColourColumn also needs the columns to
 * be set by then.
 */
#include "frontdesk/settlement/till_lists.h"

#include "core/made_row.h"

#include <QStyledItemDelegate>
#include <QTableView>

namespace {

class Coloured : public QStyledItemDelegate {
public:
    Coloured(QColor colour, QObject *parent) : QStyledItemDelegate(parent), colour_(colour) {}

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &cell) const override
    {
        QStyledItemDelegate::initStyleOption(option, cell);
        // Set after the base class, which fills the option's palette itself. Selected cells
        // normally draw with another palette role and keep their colour.
        option->palette.setColor(QPalette::Text, colour_);
    }

private:
    const QColor colour_;
};

QTableView &ViewOf(const Grid &grid) { return *grid.findChild<QTableView *>(); }

} // namespace

Row RowOf(const SettlementLine &line)
{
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
    // toggle returns the changed row, which replaces the current one; without a current row
    // nothing happens.
    const auto tick = [&grid, toggle = std::move(toggle)] {
        if (const auto row = grid.Current()) grid.ReplaceCurrent(toggle(*row));
    };
    grid.OnKey(Qt::Key_Space, tick);
    grid.OnKey(Qt::Key_Return, tick);
    // Pressing the mouse has already made the clicked row current, so tick works on that row.
    // Clicks outside a check box column only move the cursor.
    QObject::connect(&ViewOf(grid), &QTableView::clicked, &grid, [&grid, tick](const QModelIndex &cell) {
        if (grid.Columns()[size_t(cell.column())].Shows<CheckBox>()) tick();
    });
}

void LetOnlyRead(Grid &grid)
{
    ViewOf(grid).setSelectionMode(QTableView::NoSelection);
    ViewOf(grid).setFocusPolicy(Qt::NoFocus);
}

void ColourColumn(Grid &grid, const QByteArray &field, QColor colour)
{
    for (int column = 0; const Column &one : grid.Columns()) {
        // A view doesn't own its delegates, so the grid is made the parent and deletes this one.
        if (one.field == field) ViewOf(grid).setItemDelegateForColumn(column, new Coloured(colour, &grid));
        ++column;
    }
}
