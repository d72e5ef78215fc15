#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"

// The bill's lines, and where they belong. Their numbers follow those of the order that it replaces on the screen.
PendingOrder ReadOrder(Sql &sql, const QString &bill, int lastPosition = 0);

// The same when an ordering screen opens. What a station that died had reserved for this bill goes.
PendingOrder OpenOrder(tdm &dm, const QString &bill);

// When it closes without a saving: gives back all that the operator has reserved. Says so when that fails.
void CloseOrder(tdm &dm);
