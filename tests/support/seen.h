#pragma once

#include "core/seen_row.h"

// A row as a window shows it now.
inline SeenRow Seen(Sql &sql, const QString &table, const QString &code)
{
    const QString statement = "select id from %1 where %2_bh = $1";
    return {code, sql.Value(statement.arg(table, table.mid(2)), code).toLongLong()};
}
