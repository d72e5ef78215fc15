#pragma once

#include "core/database.h"

#include <QJsonArray>
#include <QJsonObject>

// Decimal numbers travel as texts, flags as numbers.
template <class Kind> QJsonValue Json(Decimal<Kind> number) { return number.Exact(); }
inline QJsonValue Json(bool flag) { return int(flag); }

// Inserts all rows with one statement. Each is an object with the same columns; the others keep their defaults.
// Answers the new ids, in the order of the rows.
std::vector<qint64> InsertRows(Transaction &change, const QString &table, const QJsonArray &rows);
void InsertRowsLater(Transaction &change, const QString &table, const QJsonArray &rows); // where nobody needs the ids
