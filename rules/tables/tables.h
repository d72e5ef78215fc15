#pragma once

#include "core/table_lock.h"
#include "core/tdm.h"
#include "rules/tables/table_state.h"

#include <optional>

QString TableStateName(int state);

// c_ctxx: the dining tables.
class Tables {
public:
    explicit Tables(tdm &dm) : dm_(dm) {}

    std::optional<Row> Find(const QString &code) const; // with its type (c_ctlx)

    // Is there no open bill under this name? Tells the operator who was faster.
    bool IsTableFree(const QString &displayName) const;
    // Guests are to be seated there, going by its state.
    void MustBeUsable(const QString &code) const;

    // For a table without guests. Whoever calls holds it against the other stations.
    void SetTableState(const TableLock &held, const QString &code, TableState state);

private:
    tdm &dm_;
};
