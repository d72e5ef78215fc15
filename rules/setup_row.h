#pragma once

#include "core/seen_row.h"

// What a window has for one column of its row.
struct ColumnValue {
    enum Meaning { Alone, WithPrevious }; // a kind and its amount are saved together, even if only one was changed

    ColumnValue(const QString &column, const SqlValue &value, Meaning meaning = Alone)
        : column(column), value(value), meaning(meaning)
    {
    }
    // The row of another table that was chosen: `what` is the operator's word for it, "权限组".
    ColumnValue(const QString &column, const SeenRow &chosen, const QString &table, const QString &what,
                Meaning meaning = Alone)
        : column(column), value(chosen.code), meaning(meaning), chosen(chosen), table(table), what(what)
    {
    }

    QString column;
    SqlValue value;
    Meaning meaning;
    SeenRow chosen = {};
    QString table = {}, what = {}; // empty: it names no row
};
using ColumnValues = std::vector<ColumnValue>;

// How many rows it stored: none when another one has the same key.
int InsertUnlessTaken(Sql &sql, const QString &table, const ColumnValues &values);

// The tables that the setup pages keep name their columns after themselves: c_cpdl has cpdl_bh and cpdl_mc.

// Writes what was changed in a window: `before` is what it showed when it opened. Gives the row's code.
// A new row gets all values, and draws a code unless one was typed. Throws when the row is gone, or a chosen one.
QString SaveSetupRow(Transaction &change, const QString &table, const SeenRow &seen, const ColumnValues &now,
                     const ColumnValues &before);
// What was changed for one row is written to several: they are named by their id.
void SaveSetupRows(Transaction &change, const QString &table, const QStringList &ids, const ColumnValues &now,
                   const ColumnValues &before);

// A row without a code of its own: a rule of a plan, a dish of a package, a special price.
struct SetupLine {
    qint64 id; // 0 or less: a new one
    ColumnValues values;
};
using SetupLines = std::vector<SetupLine>;
// Writes what was changed in such a list: new lines, other values, and lines that are gone from it. Gives the new ids.
std::vector<qint64> SaveSetupLines(Transaction &change, const QString &table, const SetupLines &now,
                                   const SetupLines &before);

// Comes before a look whether the row is used, since it waits for whoever is naming it just now.
// Here a row without an id is whichever has the code.
void RemoveSetupRow(Transaction &change, const QString &table, const SeenRow &seen); // throws when it is gone
void RemoveSetupRow(Database &db, const QString &table, const SeenRow &seen);        // where nothing else goes with it
// Throws when one of these rows is gone, and keeps the others until the commit. An empty code, "*" and "-1" name no
// row. "%1" in `what` stands for the code of the missing one.
void HoldSeen(Transaction &change, const QString &table, const std::vector<SeenRow> &rows, const QString &what);

// Has another row of this table the name? Letter case doesn't matter; built-in rows count.
bool IsSetupNameTaken(Sql &sql, const QString &table, const QString &name, const QString &exceptCode);
