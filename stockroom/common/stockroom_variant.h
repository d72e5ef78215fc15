#pragma once

#include "screens/setup_variant.h"

namespace stockroom {

// How the inventory shows the setup pages that it shares with the front desks.
inline const SetupVariant stockroomVariant{
    .gridKeys = false,
    .fieldKeys = false,
    .uniqueNames = false,
    .helpText = false,
    .commissionPlans = false,
    .opensOnConversions = true,
    .guardsBuiltInWarehouse = false,
    .plainDishCategories = true,
    .catalogue = {.listsNewDish = false, .makesMissingDish = false, .stockRowsAreUse = true},
};

} // namespace stockroom
