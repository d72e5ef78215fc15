#pragma once

#include "core/table_lock.h"
#include "core/tdm.h"

// Takes an opening back as long as nobody has ordered anything. Guests who had booked may still be to come: then their
// table is the reception's again, with the dishes and the deposit that came with it. What a party has paid ahead stays
// with those who sit.
void CancelOpening(tdm &dm, const TableLock &held, const QString &bill);
