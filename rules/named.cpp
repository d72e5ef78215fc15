/*
 * Checks in one statement that the rows a window has shown still exist, locks them against
 * deletion until the commit, and names the first that is gone.
 */
#include "rules/named.h"

void HoldAsNamed(Transaction &change, const QString &table, const std::vector<Named> &rows)
{
    QStringList codes, names;
    for (const Named &row : rows) {
        codes << row.code;
        names << row.name;
    }
    // An empty name matches on the code alone, and the message then shows the code. The column
    // prefix is the table name without its first two characters: c_cpxx gives cpxx_bh.
    const QString statement =
        "with held as (select %2_bh, %2_mc from %1 where %2_bh = any($1::citext[]) for key share) "
        "select coalesce(nullif(name, ''), code) as name from unnest($1::citext[], $2::citext[]) shown (code, name) "
        "where not exists (select 1 from held where %2_bh = code and name in ('', %2_mc))";
    if (const auto gone = change.First(statement.arg(table, table.mid(2)), codes, names))
        throw Error("[" + gone->Text("name") + "]已被修改或删除，请重新选择！");
}
