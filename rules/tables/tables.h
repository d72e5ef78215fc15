#pragma once

#include "core/table_lock.h"
#include "core/tdm.h"

#include <optional>

enum class TableState { Free = 0, Occupied = 1, Reserved = 2, Dirty = 3, Disabled = 4 };
QString TableStateName(int state);

// c_ctxx: the dining tables.
class Tables {
public:
    explicit Tables(tdm &dm) : dm_(dm) {}

    std::optional<Row> Find(const QString &code) const; // with its type (c_ctlx)

    // Is there no open bill under this name? Tells the operator who was faster.
    bool IsTableFree(const QString &displayName) const;
    // May guests be seated there, going by its state?
    bool IsUsable(const QString &code) const;

    // For a table without guests. Whoever calls holds it against the other stations.
    void SetTableState(const TableLock &held, const QString &code, TableState state);
    // Takes an opening back as long as nothing has been ordered.
    void CancelOpening(const TableLock &held, const QString &code, const QString &bill);

private:
    tdm &dm_;
};
