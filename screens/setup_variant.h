#pragma once

#include "core/rights.h"
#include "rules/stock/catalogue_rules.h"
#include "screens/setup_rights.h"

// Who may keep the member schemes, beyond the right to the page that shows them.
struct SchemeRights {
    Right memberTypes = {}, topUpSettings = {}, pointsPlans = {}, packages = {};
    Right discountPlans = SetupRight::promotions;
};

// Without a message.
inline bool Holds(const Right &right) { return right.position == 0 || ishaveright(right.module, right.position); }

// What the programs do differently in the setup pages that they share. The defaults are the front desks'.
struct SetupVariant {
    bool gridKeys = true;    // Enter changes and Delete removes the chosen row of a list
    bool fieldKeys = true;   // Enter, Down and Up walk through the fields of a dialog
    bool uniqueNames = true; // a name that is taken is refused
    bool helpText = true;

    bool commissionPlans = true;        // the staff page has a tab for them
    bool opensOnConversions = false;    // the goods page, instead of on its first tab
    bool guardsBuiltInWarehouse = true; // it can't be stopped, and its remark stays
    // A new one has a dated code, a name of any length, any big category, no print switches.
    bool plainDishCategories = false;
    CatalogueRules catalogue = {};

    bool specialPrices = true;           // the promotions page has a tab for them
    bool allMealPeriods = false;         // a discount plan can have those of other programs, too
    bool specialRateStartsAtOne = false; // instead of 0
    bool callsDishesItems = false;       // in packages; they have no unit then
    bool asksWhether = false;            // before a scheme is deleted: "是否要…" instead of "确定要…"
    bool reportsSavedSettings = false;   // those of top-ups
    bool downloadsSchemes = false;       // from the head office
    SchemeRights rights = {};
};
