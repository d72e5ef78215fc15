#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"

// When an ordering screen opens: the bill's lines, and where they belong. What a station that died had reserved for this bill goes.
PendingOrder OpenOrder(tdm &dm, const QString &bill);

// When it closes, saved or not: gives back all that the operator has reserved. Says so when that fails.
void CloseOrder(tdm &dm);
