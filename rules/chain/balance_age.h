#pragma once

#include "core/database.h"

// A branch knows its members' balances as they were when it last exchanged them with the head office.
inline const QString exchangedAt = "(select to_char(max(bdxx_gxsj), 'YYYY-MM-DD HH24:MI') from c_bdxx)";

// What to say behind a balance that is older than the interval that is set: "截至10:05". Mostly nothing.
// `exchanged` was read with it, as exchangedAt says.
QString BalanceAge(const QString &exchanged);
QString BalanceAge(Sql &sql);
// "14.10（截至10:05）"
QString WithAge(const QString &balance, const QString &age);
