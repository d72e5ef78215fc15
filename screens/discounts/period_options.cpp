#include "screens/discounts/period_options.h"

#include "rules/catalogue/meal_periods.h"
#include "ui/forms/entry_fields.h"

std::vector<Option> PeriodOptions(Database &db, const SetupVariant &variant)
{
    std::vector<Option> periods = OptionsOf(MealPeriods(db).ByCode(variant.allMealPeriods), "jcsd_bh", "jcsd_mc");
    periods.insert(periods.begin(), {"*", "所有时段"});
    return periods;
}
