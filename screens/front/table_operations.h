#pragma once

#include "rules/table_service/front_screens.h"
#include "rules/table_service/pos_commands.h"

// What both front desks do with tables, each under its command.
// `own` has the screens in which they differ: registration, ordering and settlement.
void RegisterTableOperations(PosCommands &commands, FrontScreens own, std::function<void()> refreshMap);
