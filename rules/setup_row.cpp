#include "rules/setup_row.h"

#include "core/dialog_age.h"
#include "core/document_numbers.h"

namespace {

// How many rows it stored: none when the code is taken.
int Insert(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values)
{
    QStringList columns{keyColumn}, places{"$1"};
    std::vector<SqlValue> all{code};
    for (const auto &[column, value] : values) {
        all.push_back(value);
        columns << column;
        places << "$" + QString::number(all.size());
    }
    return change.Execute(
        "insert into " + table + " (" + columns.join(", ") + ") values (" + places.join(", ") + ") on conflict do nothing", all);
}

Error Deleted(const QString &what) { return Error("所选的" + what + "已被其他操作员删除，请重新选择！"); }

} // namespace

QString SaveSetupRow(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values)
{
    if (code.isEmpty())
        return DocumentNumbers(change).Store(table, keyColumn,
                                             [&](const QString &drawn) { return Insert(change, table, keyColumn, drawn, values); });

    QStringList assignments;
    std::vector<SqlValue> all{code, table, code, DialogAge::Milliseconds()};
    for (const auto &[column, value] : values) {
        all.push_back(value);
        assignments << column + " = $" + QString::number(all.size());
    }
    const QString sameRow = keyColumn + " = $1 and not WasDeletedWithin($2, $3, $4)";
    if (change.Execute("update " + table + " set " + assignments.join(", ") + " where " + sameRow, all) == 0)
        throw Error("该记录已被其他操作员删除，无法保存！");
    return code;
}

void AddSetupRow(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values)
{
    if (Insert(change, table, keyColumn, code, values) == 0) throw Error("编号[" + code + "]已经存在。请检查确认！");
}

void MustStillExist(Transaction &change, const QString &table, const QString &code, const QString &what)
{
    MustStillExist(change, table, QStringList{code}, what);
}

void MustStillExist(Transaction &change, const QString &table, QStringList codes, const QString &what)
{
    codes.removeIf([](const QString &code) { return code.isEmpty() || code == "*"; });
    if (codes.isEmpty()) return;
    const QString statement =
        "select 1 from unnest($1::citext[]) code, lateral (select 1 from %1 where %2_bh = code limit 1 for share) found "
        "where not WasDeletedWithin($2, code, $3)";
    const Rows found = change.Query(statement.arg(table, table.mid(2)), codes, table, DialogAge::Milliseconds());
    if (std::ssize(found) < codes.size()) throw Deleted(what);
}

void MustNotBeDeletedMeanwhile(Transaction &change, const QString &table, const QStringList &codes, const QString &what)
{
    if (codes.isEmpty()) return;
    const QString statement = "select 1 from unnest($1::citext[]) code where WasDeletedWithin($2, code, $3)";
    if (!change.Query(statement, codes, table, DialogAge::Milliseconds()).empty()) throw Deleted(what);
}

bool IsSetupNameTaken(Sql &sql, const QString &table, const QString &name, const QString &exceptCode)
{
    const QString prefix = table.mid(2); // c_cpdl: cpdl_mc, cpdl_bh
    return !sql.Query(QString("select 1 from %1 where %2_mc = $1 and %2_bh <> $2 limit 1").arg(table, prefix), name, exceptCode).empty();
}
