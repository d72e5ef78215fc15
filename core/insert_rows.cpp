#include "core/insert_rows.h"

#include <QJsonDocument>

#include <algorithm>

std::vector<qint64> InsertRows(Transaction &change, const QString &table, const QJsonArray &rows)
{
    if (rows.isEmpty()) return {};
    const QString columns = rows[0].toObject().keys().join(", ");
    const QString statement =
        QString("insert into %1 (%2) select %2 from json_populate_recordset(null::%1, $1) returning id")
            .arg(table, columns);

    std::vector<qint64> ids;
    for (const Row &row :
         change.Query(statement, QString::fromUtf8(QJsonDocument(rows).toJson(QJsonDocument::Compact))))
        ids.push_back(row.Id());
    std::sort(ids.begin(), ids.end()); // they are drawn in the order of the rows, but may be returned in another
    return ids;
}
