#pragma once

#include "core/database.h"
#include "rules/tables/table_map.h"

// What the pane beside the map tells of the chosen table.
struct TableFacts {
    QString type, waiters, minimum, movedFrom, stay;
};

class BillDetails {
public:
    explicit BillDetails(Database &db) : db_(db) {}

    TableFacts Facts(const TTableInfo &table) const;
    Rows Lines(const QString &bill, const QString &onlyOperator = {}) const;
    Rows LatestSettlements(const QString &operatorName) const;

private:
    Database &db_;
};
