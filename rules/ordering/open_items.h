#pragma once

#include "core/database.h"

// What still has to be settled with guests who want to pay: dishes that the kitchen can't make but that are charged,
// goods that nobody has weighed, and items without a price. Names them for the bill and those that are paid with it;
// empty when there is nothing. Guests order one and a half; 2.343 were on the scale before they were ordered.
QString OpenItemsOn(Sql &sql, const QString &bill);
// The dishes whose prices were agreed when the guests booked, "婚宴套餐、红烧肉": no plan makes them cheaper.
QString AgreedDishesOn(Sql &sql, const QString &bill);
