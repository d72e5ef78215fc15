#pragma once

#include "core/settings.h"

// How this station prints what guests get: printer.ini [one] printtype.
enum class ReceiptWay { None = 0, Text = 1, Template = 2 };

inline ReceiptWay ReadReceiptWay(const Settings &printer) { return ReceiptWay(printer.Number("one", "printtype")); }
