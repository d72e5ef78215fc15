/*
 * Passes the fields on to the grid's view, which must be a GridView.
 */
#include "ui/lists/hiding_columns.h"

#include "ui/lists/grid.h"
#include "ui/lists/grid_view.h"

void HideWhileEmpty(Grid &grid, const QByteArrayList &fields)
{
    static_cast<GridView &>(grid.View()).hidingWhileEmpty = fields;
}
