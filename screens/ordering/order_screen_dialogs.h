#pragma once

#include "rules/ordering/order_dialogs.h"

// Each front desk has its own way to name who took an order.
using EmployeeDialog = decltype(OrderDialogs::employee);

// The dialogs for commands on an order.
OrderDialogs OrderScreenDialogs(EmployeeDialog employee);
