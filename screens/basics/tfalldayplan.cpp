/*
 * Dialog for adding or changing one all-day billing plan. The fields are filled from the row or
 * from defaults, and the plan is built from them again when SaveTo's function is called.
 */
#include "screens/basics/tfalldayplan.h"

tfalldayplan::tfalldayplan(AllDayPlans &plans, const Row *row)
    : EditDialog(row ? "修改全天计费方案" : "新增全天计费方案", "全天计费设置")
{
    // With these defaults, going by the captions, leaving at 13:00 adds half a day and leaving at
    // 19:00 a whole one.
    const AllDayPlan old = row ? AllDayPlan::From(*row)
                               : AllDayPlan{.newDayAfter = "06:00", .halfDayAfter = "12:00", .wholeDayAfter = "18:00"};
    auto *name = AddField("方案名称：", new TextEdit(old.name));

    AddGroup("计费方法");
    const auto addTime = [this](const QString &caption, const QString &value, const QString &meaning) {
        auto *time = AddField(caption, new TimeEdit(value));
        AddTextBeside(time, meaning);
        return time;
    };
    auto *newDay = addTime("开房时间在", old.newDayAfter, "点之后的，按新的一天计费");
    auto *halfDay = addTime("退房时间在", old.halfDayAfter, "点之后的，追加半天的费用");
    auto *wholeDay = addTime("退房时间在", old.wholeDayAfter, "点之后的，追加一天的费用");
    auto *partIsDay = AddField("", new TickEdit("不足一天的部分按一天计费", old.partCountsAsDay));
    auto *grace = AddField("退房时间可以宽限", QuantityEdit::Whole(old.graceMinutes));
    AddTextBeside(grace, "分钟");

    Required(name, "方案名称尚未填写！");
    // The plan's own code goes along, so that keeping its name does not count as a duplicate.
    Check(
        name, [=, &plans] { return !plans.IsNameTaken(name->Value(), old.row.code); }, "该方案名称已经存在！");
    // The values go by position. The three times are alike in type, so swapping two of them would
    // compile unnoticed.
    SaveTo(plans, [=] {
        return AllDayPlan{old.row,           name->Value(),  newDay->Value(),   halfDay->Value(),
                          wholeDay->Value(), grace->Value(), partIsDay->Value()};
    });
}
