#pragma once

#include "rules/table_service/follow_up.h"
#include "rules/table_service/registration.h"

// The bill that guests get at a table, before it has a number.
OpenBill NewBill(const QString &table, const QString &displayName, const Registration &guests);

// Opens one table in one transaction: the bill, the items that come onto it by themselves, the end of its booking,
// whose deposit becomes the bill's prepayment.
// `onNumbered` runs in it as soon as the bill has its number.
OpenBill OpenTable(tdm &dm, FollowUp &after, const OpenBill &guests, const QString &booking = {},
                   const std::function<void(Transaction &change, OpenBill &bill)> &onNumbered = {});

// Guests who come later than the rest of their party settle together with it. False when nobody of it sits.
bool JoinParty(Transaction &change, Database &db, const QString &booking, OpenBill &bill);
