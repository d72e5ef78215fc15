#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// The ordering screen on a bill, and settlement when the operator wants it next. The table is held until the last
// screen has closed.
void OrderThenSettle(tdm &dm, const FrontScreens &screens, TableLock lock, const OpenBill &bill,
                     const QStringList &tables);
// The same for who goes on to it from a registration: he needs the right to order.
void OrderNext(tdm &dm, const FrontScreens &screens, TableLock lock, const OpenBill &bill, const QStringList &tables);

// Settlement of a bill with its whole group: the other tables are locked too, all or none.
// A bill without lines has nothing to settle; the operator may take the opening back.
void SettleTable(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number);
