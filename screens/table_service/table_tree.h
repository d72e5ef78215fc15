#pragma once

#include "rules/tables/table_map.h"

#include <QTreeWidget>

// The tables that have guests: "所有餐台", the areas below it, and their tables.
class TableTree : public QTreeWidget {
public:
    explicit TableTree(const TableMap &map, const QString &exceptTable = {});

    static QString TableOf(const QTreeWidgetItem *node); // its code; empty for all above the tables
    const std::vector<QTreeWidgetItem *> &Tables() const { return tables_; }

private:
    std::vector<QTreeWidgetItem *> tables_;
};
