#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

namespace tapfront {

// Registration, ordering and settlement for fingers.
FrontScreens TouchScreens(tdm &dm);

} // namespace tapfront
