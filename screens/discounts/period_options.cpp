/*
 * Puts the choice "*" ahead of the meal periods, which are read anew at each call as the variant
 * asks.
 */
#include "screens/discounts/period_options.h"

#include "rules/catalogue/meal_periods.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/option_lists.h"

std::vector<Option> PeriodOptions(Database &db, const SetupVariant &variant)
{
    return WithFirst({"*", "所有时段"},
                     OptionsOf(MealPeriods(db).ByCode(variant.allMealPeriods), "jcsd_bh", "jcsd_mc"));
}
