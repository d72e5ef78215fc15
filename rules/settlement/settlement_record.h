#pragma once

#include "core/login_state.h"
#include "rules/members/member_account.h"
#include "rules/settlement/settlement.h"

// Writes the settlement's row in c_bkjz, and its money in c_skjl. When another station took the number, the settlement
// gets the next one.
void InsertSettlementRecord(Transaction &change, Settlement &settlement, const AccountState &member,
                            const QString &time, const LoginState &login);
