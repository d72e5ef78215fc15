/*
 * Shows the bookable tables as a tree with tick boxes, grouped by type. The constructor pairs each
 * table with its node in tables_, and Ticked() goes through these pairs after the dialog was
 * confirmed.
 */
#include "bookings/entry/tf_select_ct.h"

#include "core/tdm.h"
#include "rules/bookings/booking_board.h"

#include <QTreeWidget>

namespace bookings {

namespace {

QTreeWidgetItem *AddNode(QTreeWidgetItem *above, const QString &text)
{
    auto *node = new QTreeWidgetItem(above, {text});
    // With auto-tristate, ticking a type ticks all its tables, and a type with only some of them
    // ticked shows as partly ticked.
    node->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable | Qt::ItemIsAutoTristate);
    node->setCheckState(0, Qt::Unchecked);
    return node;
}

} // namespace

TF_Select_ct::TF_Select_ct() : EditDialog("选择餐台", "餐台信息", "确定(F5)", "退出(Esc)")
{
    auto *tree = new QTreeWidget;
    std::map<QString, QTreeWidgetItem *> types; // one node each, wherever its tables stand
    for (const Row &row : BookableTables(DM().db)) {
        const BookedTable table = BookedTableOf(row);
        // A reference into the map: the node made below is stored there at once, and the next
        // table of this type finds it.
        QTreeWidgetItem *&type = types[row.Text("ctlx_bh")];
        if (!type) type = AddNode(tree->invisibleRootItem(), table.type);
        tables_.push_back(
            {table, AddNode(type, table.code + ' ' + table.name + '(' + QString::number(table.seats) + "人桌)")});
    }
    tree->setHeaderHidden(true);
    tree->setUniformRowHeights(true);
    tree->setMinimumSize(340, 440);
    AddWide(tree);
    tree->ensurePolished(); // else the rows get their height only at the first click, and move away under the mouse
    tree->expandAll();
    tree->setFocus();
    OnSave([] { return QString(); });
}

std::vector<BookedTable> TF_Select_ct::Ticked() const
{
    std::vector<BookedTable> ticked;
    // Only table nodes are asked, so a partly ticked type gives just the tables ticked below it.
    for (const auto &[table, node] : tables_)
        if (node->checkState(0) == Qt::Checked) ticked.push_back(table);
    return ticked;
}

} // namespace bookings
