#pragma once

#include "core/database.h"
#include "screens/setup_variant.h"
#include "ui/forms/option.h"

// When a discount or a special price can hold: "*" for all meal periods, then each one.
std::vector<Option> PeriodOptions(Database &db, const SetupVariant &variant = {});
