#pragma once

#include "core/database.h"

// The usable members, with the name of their type: of one type or of all, by a part of card number, name, initials or mobile.
Rows SmsRecipients(Database &db, const QString &type, const QString &typed);
Rows SmsRecipientTypes(Database &db);

// Whether a line of a list of numbers looks like a mobile or a fixed one. An empty line does no harm.
bool IsPhoneLine(const QString &line);
