/*
 * Builds the SQL that adds, changes and removes setup rows from lists of column values. For a row
 * that exists, only values that differ from what the window first showed are written, so stations
 * that edit different columns don't undo each other's work. Rows chosen from other tables are
 * checked and locked in the same transaction. Table and column names go into the statements as
 * text and must be the program's own; values are bound.
 */
#include "rules/setup_row.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"

#include <map>

namespace {

Error Deleted(const QString &what) { return Error("所选的" + what + "已被其他操作员删除，请重新选择！"); }

// Cuts off "c_": c_cpdl gives cpdl_bh. c_dw is known by its name column instead.
QString CodeColumn(const QString &table) { return table == "c_dw" ? "dw_mc" : table.mid(2) + "_bh"; }

// Compares by position, so both lists must have the same columns in the same order. A column and
// the WithPrevious ones after it form one group, taken whole or not at all: if the kind stays 1
// and its amount goes from 5 to 6, both are returned.
ColumnValues Changed(const ColumnValues &now, const ColumnValues &before)
{
    ColumnValues changed;
    for (size_t first = 0, next; first < now.size(); first = next) {
        bool differs = now[first].value != before[first].value;
        for (next = first + 1; next < now.size() && now[next].meaning == ColumnValue::WithPrevious; ++next)
            differs = differs || now[next].value != before[next].value;
        if (differs) changed.insert(changed.end(), now.begin() + first, now.begin() + next);
    }
    return changed;
}

void HoldChosen(Transaction &change, const ColumnValues &values)
{
    // Each kind is checked with one statement, and its word is at hand for the message. The map's
    // order also fixes the order in which the tables are locked.
    std::map<std::pair<QString, QString>, std::vector<SeenRow>> chosen; // by their table and the operator's word for it
    for (const ColumnValue &given : values)
        if (!given.table.isEmpty()) chosen[{given.table, given.what}].push_back(given.chosen);
    for (const auto &[kind, rows] : chosen) HoldSeen(change, kind.first, rows, kind.second);
}

void Update(Transaction &change, const QString &table, const QStringList &ids, const ColumnValues &values)
{
    // With no assignments the statement still runs, so a row that is gone gets noticed even if
    // nothing was changed. The ids are $1, so the first value becomes $2.
    QStringList assignments{"id = id"}; // there may be no other
    std::vector<SqlValue> all{ids};
    for (const ColumnValue &given : values) {
        all.push_back(given.value);
        assignments << given.column + " = $" + QString::number(all.size());
    }
    // A row is counted once however often its id is given, so ids must hold no duplicates: 7 and 7
    // would give 1 row for 2 ids and throw.
    if (change.Execute("update " + table + " set " + assignments.join(", ") + " where id = any($1::bigint[])", all) <
        ids.size())
        throw Error("该记录已被其他操作员删除，无法保存！");
}

QString Add(Transaction &change, const QString &table, const QString &typedCode, const ColumnValues &values)
{
    const QString key = CodeColumn(table);
    const auto insert = [&](const QString &code) {
        ColumnValues all = values;
        all.push_back({key, code});
        return InsertUnlessTaken(change, table, all);
    };
    // A typed code gets one try and fails aloud if it is taken; a drawn one is left to Store,
    // which is given the insert itself.
    if (typedCode.isEmpty()) return DocumentNumbers(change).Store(table, key, insert);
    if (insert(typedCode) == 0) throw Error("编号[" + typedCode + "]已经存在。请检查确认！");
    return typedCode;
}

} // namespace

// The conflict clause names no column, so a clash in any unique index of the table gives 0, not
// just one in the code.
int InsertUnlessTaken(Sql &sql, const QString &table, const ColumnValues &values)
{
    QStringList columns, places;
    std::vector<SqlValue> all;
    for (const ColumnValue &given : values) {
        all.push_back(given.value);
        columns << given.column;
        places << "$" + QString::number(all.size());
    }
    return sql.Execute("insert into " + table + " (" + columns.join(", ") + ") values (" + places.join(", ") +
                           ") on conflict do nothing",
                       all);
}

QString SaveSetupRow(Transaction &change, const QString &table, const SeenRow &seen, const ColumnValues &now,
                     const ColumnValues &before)
{
    const ColumnValues values = seen.IsNew() ? now : Changed(now, before);
    // Comes before the write, so that a chosen row can't be deleted between this check and the
    // commit.
    HoldChosen(change, values);
    if (seen.IsNew()) return Add(change, table, seen.code, values);

    Update(change, table, {QString::number(seen.id)}, values);
    return seen.code;
}

void SaveSetupRows(Transaction &change, const QString &table, const QStringList &ids, const ColumnValues &now,
                   const ColumnValues &before)
{
    const ColumnValues values = Changed(now, before);
    HoldChosen(change, values);
    Update(change, table, ids, values);
}

std::vector<qint64> SaveSetupLines(Transaction &change, const QString &table, const SetupLines &now,
                                   const SetupLines &before)
{
    // Starts with all old lines; those still in the list are taken out below, and what is left
    // gets deleted. With 3 and 4 before and 4 and 0 now, 4 is compared, 0 is added and 3 is
    // deleted.
    std::map<qint64, const ColumnValues *> gone;
    for (const SetupLine &line : before) gone[line.id] = &line.values;
    ColumnValues written;
    QJsonArray added;
    for (const SetupLine &line : now) {
        const auto old = gone.extract(line.id);
        const ColumnValues values = old ? Changed(line.values, *old.mapped()) : line.values;
        written.insert(written.end(), values.begin(), values.end());
        if (old && !values.empty()) Update(change, table, {QString::number(line.id)}, values);
        if (old) continue;
        QJsonObject row;
        for (const ColumnValue &given : values) row[given.column] = QString::fromUtf8(given.value.Data());
        added << row;
    }
    // Covers new lines and changed values together. It may throw after updates were made, so the
    // caller must not commit then.
    HoldChosen(change, written);
    QStringList ids;
    for (const auto &[id, values] : gone) ids << QString::number(id);
    // The count isn't checked: a line that another station has already deleted is gone as wished.
    if (!ids.isEmpty()) change.Execute("delete from " + table + " where id = any($1::bigint[])", ids);
    return InsertRows(change, table, added);
}

void RemoveSetupRow(Transaction &change, const QString &table, const SeenRow &seen)
{
    const QString isIt = seen.id == 0 ? CodeColumn(table) + " = $1" : "id = $1";
    const SqlValue which = seen.id == 0 ? SqlValue(seen.code) : SqlValue(seen.id);
    if (change.Execute("delete from " + table + " where " + isIt, which) == 0)
        throw Error("该记录已被其他操作员删除！");
}

void RemoveSetupRow(Database &db, const QString &table, const SeenRow &seen)
{
    Transaction change(db);
    RemoveSetupRow(change, table, seen);
    change.Commit();
}

void HoldSeen(Transaction &change, const QString &table, const std::vector<SeenRow> &rows, const QString &what)
{
    QJsonArray seen;
    for (const SeenRow &row : rows)
        if (!row.code.isEmpty() && row.code != "*" && row.code != "-1")
            seen << QJsonObject{{"code", row.code}, {"seen_id", row.id}};
    if (seen.isEmpty()) return;
    // A seen_id of 0 accepts whichever row has the code. Otherwise the id must match as well, so a
    // row that was deleted and made again under its old code counts as gone. The key share lock
    // stops others from deleting the row but lets them change its other columns.
    const QString statement =
        "select code from json_to_recordset($1) seen (code citext, seen_id bigint) left join lateral "
        "(select 1 as there from %1 where %2 = code and seen_id in (0, id) limit 1 for key share) found on true "
        "where there is null";
    if (const auto gone = change.First(statement.arg(table, CodeColumn(table)), seen))
        throw Deleted(QString(what).replace("%1", gone->Text("code")));
}

bool IsSetupNameTaken(Sql &sql, const QString &table, const QString &name, const QString &exceptCode)
{
    const QString prefix = table.mid(2); // c_cpdl: cpdl_mc, cpdl_bh
    return !sql.Query(QString("select 1 from %1 where %2_mc = $1 and %2_bh <> $2 limit 1").arg(table, prefix), name,
                      exceptCode)
                .empty();
}
