#pragma once

#include "core/database.h"
#include "rules/tables/table_map.h"

// What the pane beside the map tells of the chosen table.
struct TableFacts {
    QString type, waiters, minimum, movedFrom, stay;
};

struct TableDetails {
    TableFacts facts;
    Rows rows; // lines of its bill, or settlements
};

Money Due(const Rows &lines); // as the till asks it

class BillDetails {
public:
    explicit BillDetails(Database &db) : db_(db) {}

    TableDetails WithLines(const TTableInfo &table, const QString &onlyOperator = {}) const;
    TableDetails WithLatestSettlements(const TTableInfo &table, const QString &operatorName) const;

private:
    TableDetails Read(const TTableInfo &table, const Sql::Statement &rows) const;

    Database &db_;
};
