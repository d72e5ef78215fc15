#pragma once

#include "core/database.h"

// Columns and what they get. A column that isn't named keeps its value; in a new row it has its default.
using ColumnValues = std::vector<std::pair<QString, SqlValue>>;

// Writes one row of a table that the setup pages keep, and gives its code. Without a code the row is new and draws one.
QString SaveSetupRow(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values);

// A new row whose code was typed. Throws when another row has it.
void AddSetupRow(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values);

// A dialog may have stood open for long: throws when a row that it names was deleted meanwhile, even if another one has
// the code by now (see DialogAge), and keeps the others until the commit.
// An empty code and "*" name no row. `what` is the operator's word for it: "权限组".
void MustStillExist(Transaction &change, const QString &table, const QString &code, const QString &what);
void MustStillExist(Transaction &change, const QString &table, QStringList codes, const QString &what);
// The same where rows that were gone before the dialog opened may still be named.
void MustNotBeDeletedMeanwhile(Transaction &change, const QString &table, const QStringList &codes, const QString &what);

// Has another row of this table the name? Letter case doesn't matter; built-in rows count.
bool IsSetupNameTaken(Sql &sql, const QString &table, const QString &name, const QString &exceptCode);
