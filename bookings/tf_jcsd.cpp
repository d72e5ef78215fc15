/*
 * Edits one meal period, starting from the given row or, without one, from a new period at
 * ClockTime().
 */
#include "bookings/tf_jcsd.h"

#include "core/tdm.h"
#include "rules/catalogue/meal_periods.h"

namespace bookings {

TF_jcsd::TF_jcsd(const Row *row) : TillDialog("添加就餐时段", "就餐时段")
{
    const MealPeriod old = row ? MealPeriod::From(*row) : MealPeriod{.start = ClockTime()};
    auto *start = AddField("起始时间：", new TimeEdit(old.start));
    auto *name = AddField("时段名称：", new TextEdit(old.name, 48));

    OnEnterIn(name);
    Required(name, "就餐时段尚未填写！");
    const auto shown = [=] { return MealPeriod{old.row, name->Value(), start->Value()}; };
    // The old values are captured now, before anybody types; shown() inside reads the fields at
    // saving.
    OnSave([=, before = shown()] { return MealPeriods(DM().db).Save(shown(), before, {}); });
}

} // namespace bookings
