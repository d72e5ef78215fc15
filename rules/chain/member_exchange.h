#pragma once

#include "core/database.h"

#include <chrono>
#include <stop_token>

// Tells the head office what it hasn't heard, then takes over its members: balance, spending, points and state of those
// that are known here, all of the others. Waits while another station of the branch is at it; throws an Error when it
// fails. It takes seconds, so it gets a thread and a connection of its own. Returns what the operator should know of
// members that had to be left out; mostly nothing.
QString SyncMembersWithHeadOffice(Database &db, std::stop_token end = {});

// The same, unless a station of the branch is at it or has done it less than `interval` ago: then it returns nothing.
std::optional<QString> SyncMembersWhenDue(Database &db, std::chrono::minutes interval, std::stop_token end = {});
// For the status bar: when the members were last exchanged, by whichever station, and the warning. Empty before that.
QString LastExchange(Database &db, const std::optional<QString> &warning);
// How long the house has until they are due.
std::chrono::seconds UntilMembersAreDue(Sql &sql, std::chrono::minutes interval);
