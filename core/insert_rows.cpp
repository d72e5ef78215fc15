#include "core/insert_rows.h"

#include <algorithm>

namespace {

QString Insertion(const QString &table, const QJsonArray &rows)
{
    return QString("insert into %1 (%2) select %2 from json_populate_recordset(null::%1, $1)")
        .arg(table, rows[0].toObject().keys().join(", "));
}

} // namespace

void InsertRowsLater(Transaction &change, const QString &table, const QJsonArray &rows)
{
    if (!rows.isEmpty()) change.ExecuteLater(Insertion(table, rows), rows);
}

std::vector<qint64> InsertRows(Transaction &change, const QString &table, const QJsonArray &rows)
{
    if (rows.isEmpty()) return {};
    std::vector<qint64> ids;
    for (const Row &row : change.Query(Insertion(table, rows) + " returning id", rows)) ids.push_back(row.Id());
    std::sort(ids.begin(), ids.end()); // they are drawn in the order of the rows, but may be returned in another
    return ids;
}
