#pragma once

#include "core/database.h"
#include "rules/catalogue/market_prices.h"

// Dishes with their prices for a Grid. The key is their "place"; the fields of what is stored begin with "old_".
Row RowOf(const std::vector<PricedDish> &dishes, size_t place);
Rows RowsOf(const std::vector<PricedDish> &dishes, const std::function<bool(const PricedDish &)> &fits);
