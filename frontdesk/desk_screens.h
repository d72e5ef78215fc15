#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// Registration, ordering and settlement for a keyboard.
FrontScreens DeskScreens(tdm &dm);
