#pragma once

#include "ui/forms/option_lists.h"

// The ways to the gateway, in the order of SmsAccount::line.
inline std::vector<Option> SmsLines() { return NumberedOptions({"网通线路", "电信线路"}); }
