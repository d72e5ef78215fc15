#pragma once

#include "rules/catalogue/price_change.h"

// Whether the menus that had the old prices of these dishes take the new ones. Nothing when the operator would rather
// not save yet.
std::optional<bool> AskWhetherMenusFollow(Sql &sql, const PriceChanges &changes);
