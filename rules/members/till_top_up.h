#pragma once

#include "rules/members/top_up.h"

// A top-up at the touch front desk, stored whole or not at all. `entered` names member, amounts and payment method.
// For money that he gets back the member has typed his password.
TopUp SaveTillTopUp(Database &db, TopUp entered, const QString &password = {});
