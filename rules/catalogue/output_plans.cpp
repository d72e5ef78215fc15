/*
 * Finds a category's department and warehouse in lists of the login state that belong together by
 * position, without asking the database.
 */
#include "rules/catalogue/output_plans.h"

#include "core/quantities.h"

#include <algorithm>

namespace {

// An unknown code gives the list's size, where value() on an equally long list returns an empty
// string.
qsizetype PlaceOf(const QString &code, const QStringList &codes)
{
    return std::find_if(codes.begin(), codes.end(), [&](const QString &one) { return SameCode(one, code); }) -
           codes.begin();
}

} // namespace

std::optional<DishOutput> OutputPlans::ForCategory(const QString &category) const
{
    const qsizetype place = PlaceOf(category, login_.MenuPlanCategoryList);
    const QString warehouse = login_.MenuPlanStoreList.value(place);
    if (warehouse.isEmpty()) return {};
    return DishOutput{login_.MenuPlanDeptList.value(place), warehouse};
}
