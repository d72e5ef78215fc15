#pragma once

#include "core/table_lock.h"
#include "rules/ordering/dish_transfer.h"
#include "screens/table_service/table_tree.h"

// Tables to be ticked, one by one or by the area. Each is held against the other stations while it is ticked.
class TargetTables : public TableTree {
public:
    TargetTables(const TableMap &map, const QString &ownTable);

    std::vector<TransferTarget> Value() const;

private:
    void Hold(QTreeWidgetItem &node); // all tables below it, up to the first that is refused
    void Release(QTreeWidgetItem &node);
    bool ShowTicks(QTreeWidgetItem &node); // is all of it held?

    std::map<const QTreeWidgetItem *, TableLock> held_;
};
