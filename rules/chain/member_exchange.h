#pragma once

#include "core/database.h"

#include <stop_token>

// Tells the head office what it hasn't heard, then takes over its members: balance, spending, points and state of those
// that are known here, all of the others. Does nothing while another station of the branch is at it; throws an Error
// when it fails. It takes seconds, so it gets a thread and a connection of its own. Returns what the operator should
// know of members that had to be left out; mostly nothing.
QString SyncMembersWithHeadOffice(Database &db, std::stop_token end = {});
