#pragma once

#include "rules/ordering/order_dialogs.h"

// The front desk's dialogs for commands on an order.
const OrderDialogs &DeskDialogs();
