#include "screens/basics/tfhourplan.h"

tfhourplan::tfhourplan(HourPlans &plans, const Row *row)
    : EditDialog(row ? "修改钟点计费方案" : "新增钟点计费方案", "钟点计费设置")
{
    const HourPlan old = row ? HourPlan::From(*row) : HourPlan{.jszd_sj5 = "12:00"};
    auto *name = AddField("方案名称：", new TextEdit(old.jszd_mc));
    auto *cap = AddField("封顶金额：", new MoneyEdit(old.jszd_fdje));
    AddTextBeside(cap, "元 (封顶金额为0，表示不封顶)");

    AddGroup("计费方法");
    auto *minutes1 = AddStep("点单后", old.jszd_sj1);
    auto *price1 = AddPrice(minutes1, "分钟内按", old.jszd_je1, "元收费");
    auto *minutes2 = AddStep("再过", old.jszd_sj2);
    auto *price2 = AddPrice(minutes2, "分钟内按", old.jszd_je2, "元收费");
    auto *minutes3 = AddStep("之后每", old.jszd_sj3);
    auto *price3 = AddPrice(minutes3, "分钟收费", old.jszd_je3, "元");
    auto *unit = AddStep("本方案设置基本计费单位为", old.jszd_dwsj);
    AddTextBeside(unit, "分钟");
    auto *partOfHour = AddFieldBeside(
        unit, new ChoiceEdit({{"0", "不足60分钟的按60分钟计算"}, {"1", "不足60分钟的按基本计费单位计算"}},
                             old.jszd_bzyxs == 0 ? "0" : "1"));
    partOfHour->setObjectName("jszd_bzyxs");
    auto *cycles = AddField("", new TickEdit("若宾客的消费时间超过", old.jszd_sfzdxh));
    auto *cycle = AddFieldBeside(cycles, MoneyEdit::Whole(old.jszd_xhsj));
    AddTextBeside(cycles, "分钟，按以上计费方法循环计费，");
    auto *cycleCap = AddField("单次循环封顶金额为", new MoneyEdit(old.jszd_xhfdje));
    AddTextBeside(cycleCap, "元");

    AddGroup("钟点计费转全天计费设置");
    auto *turns = AddField("", new TickEdit("使用钟点计费转全天计费功能", old.jszd_sfzdzh));
    auto *after = AddStep("1.钟点房超过", old.jszd_sj4);
    AddTextBeside(after, "分钟，自动变为全天房");
    auto *from = AddField("2.钟点房超过当天", new TimeEdit(old.jszd_sj5));
    AddTextBeside(from, "自动转为全天房");

    Required(name, "方案名称尚未填写！");
    Check(
        name, [=, &plans] { return !plans.IsNameTaken(name->Value(), old.row.code); }, "该方案名称已经存在！");
    SaveTo(plans, [=] {
        return HourPlan{
            .row = old.row,
            .jszd_mc = name->Value(),
            .jszd_fdje = cap->Value(),
            .jszd_sj1 = minutes1->Value(),
            .jszd_je1 = price1->Value(),
            .jszd_sj2 = minutes2->Value(),
            .jszd_je2 = price2->Value(),
            .jszd_sj3 = minutes3->Value(),
            .jszd_je3 = price3->Value(),
            .jszd_dwsj = unit->Value(),
            .jszd_bzyxs = partOfHour->currentIndex(),
            .jszd_sfzdxh = cycles->Value(),
            .jszd_xhsj = cycle->Value(),
            .jszd_xhfdje = cycleCap->Value(),
            .jszd_sfzdzh = turns->Value(),
            .jszd_sj4 = after->Value(),
            .jszd_sj5 = from->Value(),
        };
    });
}

MoneyEdit *tfhourplan::AddStep(const QString &caption, Money minutes)
{
    return AddField(caption, MoneyEdit::Whole(minutes));
}

MoneyEdit *tfhourplan::AddPrice(QWidget *minutes, const QString &between, Money price, const QString &after)
{
    AddTextBeside(minutes, between);
    auto *field = AddFieldBeside(minutes, new MoneyEdit(price));
    AddTextBeside(minutes, after);
    return field;
}
