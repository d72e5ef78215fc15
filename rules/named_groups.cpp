/*
 * Lists, saves and removes the rows of a table that only sorts others. The table and the queries
 * that find its uses come from the constructor, so a derived class has little more to add than
 * Begin.
 */
#include "rules/named_groups.h"

#include "rules/setup_row.h"

// The columns begin with the table name less its first two characters, which every statement here
// relies on.
NamedGroups::NamedGroups(Database &db, const QString &table, std::vector<Use> uses, const QString &listed)
    : db_(db), table_(table), prefix_(table.mid(2)), listed_(listed), uses_(std::move(uses))
{
}

Rows NamedGroups::List() const
{
    const QString statement = "select *, %2_bh as code, %2_mc as name, %2_bz as remark from %1 where %3 order by %2_bh";
    return db_.Query(statement.arg(table_, prefix_, listed_));
}

bool NamedGroups::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, table_, name, exceptCode);
}

QString NamedGroups::Save(const NamedGroup &group, const NamedGroup &before)
{
    const auto values = [this](const NamedGroup &one) {
        return ColumnValues{{prefix_ + "_mc", one.name}, {prefix_ + "_bz", one.remark}};
    };
    Transaction change(db_);
    const QString code = SaveSetupRow(change, table_, group.row, values(group), values(before));
    // Begin belongs to the same transaction: if it throws, the new row isn't kept either.
    if (group.row.IsNew()) Begin(change, code);
    change.Commit();
    return code;
}

void NamedGroups::RefuseUsed(Sql &sql, const QString &code) const
{
    for (const Use &use : uses_)
        if (!sql.Query(use.rows + " limit 1", code).empty()) throw Error(use.refusal);
}

void NamedGroups::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void NamedGroups::Remove(const SeenRow &group)
{
    Transaction change(db_);
    // The row is deleted before its uses are looked for; if one is found, the exception skips the
    // commit and the row stays.
    RemoveSetupRow(change, table_, group);
    RefuseUsed(change, group.code);
    change.Commit();
}
