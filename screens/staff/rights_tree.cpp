/*
 * Shows a module's rights as tick boxes and turns them into a text of digits and back. The order
 * of leaves_ ties each leaf to its position in that text.
 */
#include "screens/staff/rights_tree.h"

RightsTree::RightsTree(Module module, const QString &rights)
{
    setHeaderHidden(true);
    for (const RightsGroup &group : RightsOf(module)) {
        QTreeWidgetItem *heading = invisibleRootItem();
        if (!group.heading.isEmpty()) {
            heading = new QTreeWidgetItem(this, {group.heading});
            heading->setFlags(heading->flags() | Qt::ItemIsAutoTristate);
        }
        for (const QString &leaf : group.leaves) {
            // The size before the push is this leaf's position. With rights "10" the third leaf
            // asks for mid(2, 1), gets an empty text and stays unticked.
            const bool isGranted = rights.mid(qsizetype(leaves_.size()), 1) == "1";
            leaves_.push_back(new QTreeWidgetItem(heading, {leaf}));
            leaves_.back()->setCheckState(0, isGranted ? Qt::Checked : Qt::Unchecked);
        }
    }
    expandAll();
}

void RightsTree::TickAll(bool on)
{
    for (QTreeWidgetItem *leaf : leaves_) leaf->setCheckState(0, on ? Qt::Checked : Qt::Unchecked);
}

QString RightsTree::Rights() const
{
    QString rights;
    for (const QTreeWidgetItem *leaf : leaves_) rights += leaf->checkState(0) == Qt::Checked ? '1' : '0';
    return rights;
}
