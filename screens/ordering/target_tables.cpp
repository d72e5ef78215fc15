/*
 * Lets the user tick tables in a tree and holds a lock for each ticked one. The map held_ is the
 * truth: a click takes or drops locks, and then the boxes are redrawn from the map, so a refused
 * table loses its tick again.
 */
#include "screens/ordering/target_tables.h"

#include "ui/forms/commands.h"

TargetTables::TargetTables(const TableMap &map, const QString &ownTable) : TableTree(map, ownTable)
{
    ShowTicks(*topLevelItem(0));
    connect(this, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem *node) {
        if (node->checkState(0) == Qt::Checked) ShowErrorsOf([&] { Hold(*node); });
        else Release(*node);
        // Setting a check state emits itemChanged, which would run this handler again for the
        // boxes it draws.
        const QSignalBlocker quiet(this);
        ShowTicks(*topLevelItem(0));
    });
}

std::vector<TransferTarget> TargetTables::Value() const
{
    std::vector<TransferTarget> targets;
    for (const QTreeWidgetItem *table : Tables())
        if (held_.contains(table)) targets.push_back({TableOf(table), table->text(0)});
    return targets;
}

void TargetTables::Hold(QTreeWidgetItem &node)
{
    for (int child = 0; child < node.childCount(); ++child) Hold(*node.child(child));
    // Tables already held are skipped, as emplace would call Take() a second time before noticing
    // the key. Locks taken before a refusal stay: if the second of three tables is refused, the
    // first is still held.
    if (!TableOf(&node).isEmpty() && !held_.contains(&node)) held_.emplace(&node, TableLock::Take(node.text(0)));
}

void TargetTables::Release(QTreeWidgetItem &node)
{
    for (int child = 0; child < node.childCount(); ++child) Release(*node.child(child));
    held_.erase(&node);
}

bool TargetTables::ShowTicks(QTreeWidgetItem &node)
{
    bool isHeld = held_.contains(&node) || node.childCount() > 0;
    // &= has no short cut, so the boxes of the later children are drawn even after one turned out
    // not to be held.
    for (int child = 0; child < node.childCount(); ++child) isHeld &= ShowTicks(*node.child(child));
    node.setCheckState(0, isHeld ? Qt::Checked : Qt::Unchecked);
    return isHeld;
}
