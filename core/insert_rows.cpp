#include "core/insert_rows.h"

#include <QJsonDocument>

#include <algorithm>

namespace {

QString Insertion(const QString &table, const QJsonArray &rows)
{
    return QString("insert into %1 (%2) select %2 from json_populate_recordset(null::%1, $1)")
        .arg(table, rows[0].toObject().keys().join(", "));
}

QString Text(const QJsonArray &rows) { return QString::fromUtf8(QJsonDocument(rows).toJson(QJsonDocument::Compact)); }

} // namespace

void InsertRowsLater(Transaction &change, const QString &table, const QJsonArray &rows)
{
    if (!rows.isEmpty()) change.ExecuteLater(Insertion(table, rows), Text(rows));
}

std::vector<qint64> InsertRows(Transaction &change, const QString &table, const QJsonArray &rows)
{
    if (rows.isEmpty()) return {};
    std::vector<qint64> ids;
    for (const Row &row : change.Query(Insertion(table, rows) + " returning id", Text(rows))) ids.push_back(row.Id());
    std::sort(ids.begin(), ids.end()); // they are drawn in the order of the rows, but may be returned in another
    return ids;
}

void WriteChangedRows(Transaction &change, const QString &table, const QString &key, const QJsonArray &now,
                      const QJsonArray &before)
{
    if (now == before) return;
    const QStringList columns = (now.isEmpty() ? before : now)[0].toObject().keys();
    const QString rows = "from json_populate_recordset(null::" + table + ", $%1)", given = rows.arg(1),
                  shown = rows.arg(2);
    change.Execute(
        QString("delete from %1 where (%2) in (select %2 %3 except select %2 %4)").arg(table, key, shown, given),
        Text(now), Text(before));
    change.Execute(QString("insert into %1 (%2) select %2 %3 where (%2) not in (select %2 %4) "
                           "on conflict (%5) do update set (%2) = (excluded.%6)")
                       .arg(table, columns.join(", "), given, shown, key, columns.join(", excluded.")),
                   Text(now), Text(before));
}
