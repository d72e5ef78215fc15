/*
 * Filters a list down to the rows whose ids occur in the given ones; the filter owns the set of
 * ids.
 */
#include "screens/catalogue/show_only.h"

#include <unordered_set>

void ShowOnly(Grid &list, const Rows &rows)
{
    std::unordered_set<qint64> shown;
    for (const Row &row : rows) shown.insert(row.Id());
    list.SetFilter([shown = std::move(shown)](const Row &row) { return shown.contains(row.Id()); });
}
