#pragma once

#include "core/settings.h"

// The demonstration restaurant has no printers: what it prints are files in folders beside the programs.
void PrintIntoFolders(Settings &printer);

// After its dishes have gone, with the printers of their categories: one route serves all dishes again, and what led
// into a folder of the demonstration has no printer until the owner chooses one. His own stay.
void LeaveDemonstrationFolders(Settings &printer);
