/*
 * Builds a tree of the occupied tables once, in the constructor, with each table's code stored in
 * its leaf for TableOf to read back.
 */
#include "screens/table_service/table_tree.h"

#include "core/quantities.h"

TableTree::TableTree(const TableMap &map, const QString &exceptTable)
{
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setRootIsDecorated(false);
    auto *root = new QTreeWidgetItem(this, {"所有餐台"});
    for (const TableMap::Area &area : map.Areas()) {
        QTreeWidgetItem *areaNode = nullptr;
        for (const TTableInfo &table : map.Tables(TableMap::AllStates, area.code)) {
            if (!table.HasGuests() || SameCode(table.code, exceptTable)) continue;
            // Made only at the first table that fits, so an area without one gets no node.
            if (!areaNode) areaNode = new QTreeWidgetItem(root, {area.name});
            tables_.push_back(new QTreeWidgetItem(areaNode, {table.name}));
            tables_.back()->setData(0, Qt::UserRole, table.code);
        }
    }
    ensurePolished(); // else the rows get their height only at the first tick, and move away under the mouse
    expandAll();
    setCurrentItem(root);
}

QString TableTree::TableOf(const QTreeWidgetItem *node)
{
    // The root and the areas hold no data in this role, which gives an empty string.
    return node ? node->data(0, Qt::UserRole).toString() : QString();
}
