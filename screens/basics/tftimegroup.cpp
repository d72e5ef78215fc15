/*
 * Fills a dialog with the start time and name of a meal period, checks the name and saves through
 * the given MealPeriods.
 */
#include "screens/basics/tftimegroup.h"

TFtimegroup::TFtimegroup(MealPeriods &periods, const Row *row)
    : EditDialog(row ? "修改就餐时段" : "新增就餐时段", "就餐时段")
{
    const MealPeriod old = row ? MealPeriod::From(*row) : MealPeriod{.start = ClockTime()};
    auto *start = AddField("起始时间：", new TimeEdit(old.start));
    auto *name = AddField("时段名称：", new TextEdit(old.name, 48));

    Required(name, "时段名称尚未填写！");
    Check(
        name, [=, &periods] { return !periods.IsNameTaken(name->Value(), old.row.code); }, "该时段名称已经存在！");
    // The old row goes along with the new values, so that saving knows which period was edited.
    SaveTo(periods, [=] { return MealPeriod{old.row, name->Value(), start->Value()}; });
}
