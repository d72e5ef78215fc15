#pragma once

#include "core/login_state.h"
#include "rules/settlement/settlement.h"

// Stock documents for what the settled dishes have used: one for each department and warehouse.
// The goods left the stock when the dishes were ordered.
void SaveConsumptionDocuments(Transaction &change, const Settlement &settlement, const QString &time,
                              const LoginState &login);
