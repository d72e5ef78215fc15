/*
 * Dialog for adding or changing one plan that bills by the hour. It lays out three price steps,
 * the billing unit, an optional cycle with its own cap and the optional change to all-day billing.
 * AddStep and AddPrice build the lines that read as sentences, with number fields between pieces
 * of text. Name checks come next, and the function given to SaveTo reads every field into a new
 * HourPlan.
 */
#include "screens/basics/tfhourplan.h"

tfhourplan::tfhourplan(HourPlans &plans, const Row *row)
    : EditDialog(row ? "修改钟点计费方案" : "新增钟点计费方案", "钟点计费设置")
{
    // A new plan presets just the time of day for the change to all-day billing; the other members
    // keep their defaults.
    const HourPlan old = row ? HourPlan::From(*row) : HourPlan{.wholeDayFrom = "12:00"};
    auto *name = AddField("方案名称：", new TextEdit(old.name));
    auto *cap = AddField("封顶金额：", new MoneyEdit(old.cap));
    AddTextBeside(cap, "元 (封顶金额为0，表示不封顶)");

    AddGroup("计费方法");
    // The steps follow on from each other: with 60 and 30 minutes the second one ends 90 minutes
    // after ordering, and the third repeats from there.
    auto *minutes1 = AddStep("点单后", old.firstMinutes);
    auto *price1 = AddPrice(minutes1, "分钟内按", old.firstPrice, "元收费");
    auto *minutes2 = AddStep("再过", old.secondMinutes);
    auto *price2 = AddPrice(minutes2, "分钟内按", old.secondPrice, "元收费");
    auto *minutes3 = AddStep("之后每", old.furtherMinutes);
    auto *price3 = AddPrice(minutes3, "分钟收费", old.furtherPrice, "元");
    auto *unit = AddStep("本方案设置基本计费单位为", old.unitMinutes);
    AddTextBeside(unit, "分钟");
    // The codes equal the positions in the list, because saving takes currentIndex(). A new choice
    // inserted in front would shift the stored numbers. Any stored value other than 0 is shown as
    // "1".
    auto *partOfHour = AddFieldBeside(
        unit, new ChoiceEdit({{"0", "不足60分钟的按60分钟计算"}, {"1", "不足60分钟的按基本计费单位计算"}},
                             old.partOfAnHour == 0 ? "0" : "1"));
    partOfHour->setObjectName("jszd_bzyxs");
    auto *cycles = AddField("", new TickEdit("若宾客的消费时间超过", old.startsAnew));
    auto *cycle = AddFieldBeside(cycles, QuantityEdit::Whole(old.startsAnewAfter));
    AddTextBeside(cycles, "分钟，按以上计费方法循环计费，");
    auto *cycleCap = AddField("单次循环封顶金额为", new MoneyEdit(old.capOfEachRound));
    AddTextBeside(cycleCap, "元");

    AddGroup("钟点计费转全天计费设置");
    // The two limits below are saved whether or not this is ticked, so they are still there when
    // it is ticked again.
    auto *turns = AddField("", new TickEdit("使用钟点计费转全天计费功能", old.becomesWholeDay));
    auto *after = AddStep("1.钟点房超过", old.wholeDayAfter);
    AddTextBeside(after, "分钟，自动变为全天房");
    auto *from = AddField("2.钟点房超过当天", new TimeEdit(old.wholeDayFrom));
    AddTextBeside(from, "自动转为全天房");

    Required(name, "方案名称尚未填写！");
    Check(
        name, [=, &plans] { return !plans.IsNameTaken(name->Value(), old.row.code); }, "该方案名称已经存在！");
    // Carries old.row along, so that the save concerns the row that was opened.
    SaveTo(plans, [=] {
        return HourPlan{
            .row = old.row,
            .name = name->Value(),
            .cap = cap->Value(),
            .firstMinutes = minutes1->Value(),
            .firstPrice = price1->Value(),
            .secondMinutes = minutes2->Value(),
            .secondPrice = price2->Value(),
            .furtherMinutes = minutes3->Value(),
            .furtherPrice = price3->Value(),
            .unitMinutes = unit->Value(),
            .partOfAnHour = partOfHour->currentIndex(),
            .startsAnew = cycles->Value(),
            .startsAnewAfter = cycle->Value(),
            .capOfEachRound = cycleCap->Value(),
            .becomesWholeDay = turns->Value(),
            .wholeDayAfter = after->Value(),
            .wholeDayFrom = from->Value(),
        };
    });
}

// The returned field is also the anchor to which AddPrice and AddTextBeside attach the rest of the
// line.
QuantityEdit *tfhourplan::AddStep(const QString &caption, Quantity minutes)
{
    return AddField(caption, QuantityEdit::Whole(minutes));
}

// The order of the three calls is the order of reading: text, price, text.
MoneyEdit *tfhourplan::AddPrice(QWidget *minutes, const QString &between, Money price, const QString &after)
{
    AddTextBeside(minutes, between);
    auto *field = AddFieldBeside(minutes, new MoneyEdit(price));
    AddTextBeside(minutes, after);
    return field;
}
