#pragma once

#include "rules/table_service/pos_commands.h"

// Everything that opens a table or changes its registration, under its command.
void RegisterTableOperations(PosCommands &commands, std::function<void()> refreshMap);
