#pragma once

#include "rules/members/top_up.h"

// A top-up at the touch front desk, stored whole or not at all. `entered` names member, amounts and payment method.
TopUp SaveTillTopUp(Database &db, TopUp entered);
