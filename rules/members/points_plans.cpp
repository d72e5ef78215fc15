/*
 * Loads a points plan with its excluded codes and works out the points for an amount. A plan that
 * isn't found or isn't in use keeps the defaults, by visit with 0 points, and so earns nothing.
 */
#include "rules/members/points_plans.h"

#include "rules/members/points_plan_setup.h"

bool PointsPlan::Counts(const QString &category, const QString &dish) const
{
    return !categories.contains(category, Qt::CaseInsensitive) && !dishes.contains(dish, Qt::CaseInsensitive);
}

Quantity PointsPlan::PointsFor(Money amount) const
{
    if (way == ByVisit) return points;
    const qint64 step = spending.Units();
    if (step <= 0) return {};
    // Per 100, an amount of 250 is 2 steps with half a step over and stays at 2, while 350 goes
    // from 3 to 4. Refunds mirror this: -350 gives -4.
    qint64 steps = amount.Units() / step;
    const qint64 twiceTheRest = std::abs(amount.Units() % step) * 2;
    const bool roundsAway = twiceTheRest > step || (twiceTheRest == step && steps % 2 != 0);
    if (roundsAway) steps += amount < Money{} ? -1 : 1;
    return points.Times(Quantity::Whole(steps));
}

PointsPlan PointsPlans::InUse(const QString &code) const
{
    PointsPlan plan;
    // The join returns one row for each exclusion, with the plan's columns repeated; without
    // exclusions there is one row with an empty code.
    for (const Row &row :
         db_.Query("select c_hyjffa.*, hyjffamx_lx, coalesce(hyjffamx_bh, '') as hyjffamx_bh from c_hyjffa "
                   "left join c_hyjffamx on hyjffamx_jffabh = hyjffa_bh where hyjffa_bh = $1 and hyjffa_zt = 1",
                   code)) {
        plan.way = row.Int("hyjffa_jffs");
        plan.spending = row.Amount("hyjffa_xfje");
        plan.points = row.Quantity("hyjffa_jf");
        if (const QString excluded = row.Trimmed("hyjffamx_bh"); !excluded.isEmpty())
            (row.Int("hyjffamx_lx") == PointsExclusion::Category ? plan.categories : plan.dishes) << excluded;
    }
    return plan;
}
