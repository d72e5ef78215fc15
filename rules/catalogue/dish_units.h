#pragma once

#include "core/database.h"

// Names of the units in which dishes are sold, in their order.
QStringList DishUnits(Sql &sql);
