#pragma once

#include "core/database.h"

// Its row of c_bkjz. Throws when it is gone, or when the number belongs to another settlement than `id` by now.
Row RequireSettlement(Sql &sql, const QString &number, std::optional<qint64> id);
void RefuseRepaid(Sql &sql, const QString &number); // throws when the member has paid what he owed for it, or a part
// The names of the tables that its bills stood on. Throws when one of them can't take its guests back.
QStringList RequireFreeTables(Sql &sql, const QString &number);

// Both refuse what was repaid, take back what the settlement did to the member's account and cards, and remove it with
// its stock documents.
void ReopenSettlement(Transaction &change, const QString &number, qint64 id); // its bills are open again, at full price
// Its bills go, their goods are in stock again.
void EraseSettlement(Transaction &change, const QString &number, std::optional<qint64> id);
