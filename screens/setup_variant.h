#pragma once

#include "rules/stock/catalogue_rules.h"

// What the programs do differently in the setup pages that they share. As it stands here, it is the front desks'.
struct SetupVariant {
    bool gridKeys = true;    // Enter changes and Delete removes the chosen row of a list
    bool fieldKeys = true;   // Enter, Down and Up walk through the fields of a dialog
    bool uniqueNames = true; // a name that is taken is refused
    bool helpText = true;

    bool commissionPlans = true;        // the staff page has a tab for them
    bool opensOnConversions = false;    // the goods page, instead of on its first tab
    bool guardsBuiltInWarehouse = true; // it can't be stopped, and its remark stays
    bool plainDishCategories = false;   // a new one has a dated code, a name of any length, any big category, no print switches
    CatalogueRules catalogue = {};
};
