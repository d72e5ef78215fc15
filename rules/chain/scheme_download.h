#pragma once

#include "core/database.h"

// Copies the head office's member schemes into this branch: what has the same code is overwritten, details and all;
// what only the branch has stays. A detail that names a dish or a category is left out, unless the branch has it under
// the same code and name. Likewise a plan for another meal period, or a package without one of its dishes, is stopped.
// Each is all or nothing, and returns the words for its success. It throws an Error when it fails, and also when
// it has something like that to tell; all else is stored then. They wait for the network: a window calls them from
// another thread, with a connection of its own.
QString DownloadMemberTypes(Database &db);
QString DownloadPointsPlans(Database &db);
QString DownloadCountPackages(Database &db);
QString DownloadDiscountPlans(Database &db); // with the meal periods that they name and the branch lacks
QString DownloadTopUpBonus(Database &db);    // the settings, then the presets; the settings stay when the presets fail
