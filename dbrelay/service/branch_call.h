#pragma once

#include "core/database.h"

// A branch changes what is stored here only by functions that take values. Such a call is a statement of its own, with
// its values written out in quotes: "select HearFromBranch('…', '…', '…')". Here they become values again; its result
// is the column "answer". Nothing for any other statement.
std::optional<Sql::Statement> BranchCall(const QString &text);
