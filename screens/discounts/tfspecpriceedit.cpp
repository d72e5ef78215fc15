/*
 * Edits the special price of one dish on one menu, with its meal period, daily and table limits
 * and weekdays. Names and normal prices are shown for comparison and cannot be changed. One
 * function, entered, builds the price from the fields, and it serves both the question about
 * unlikely prices and the saving, so the two judge the same values. Fields that the dialog does
 * not offer are taken over from the old price.
 */
#include "screens/discounts/tfspecpriceedit.h"

#include "rules/catalogue/unlikely_prices.h"
#include "screens/discounts/period_options.h"

tfspecpriceedit::tfspecpriceedit(Database &db, const SpecialPrice &old, const QString &menuName, const Row &dish)
    : EditDialog(old.id == 0 ? "新增特价菜品" : "修改特价菜品设置", "特价设置"), prices_(db)
{
    // The value is a generic parameter because prices and limits pass through the same helper.
    const auto addNumber = [this](const QString &caption, auto value, const QString &unit) {
        auto *field = AddField(caption, new DecimalEdit(value));
        AddTextBeside(field, unit);
        return field;
    };
    AddField("菜单名称：", new ShownText(menuName));
    AddField("标准单价：", new ShownText(dish.Amount("cpxx_bzdj").Text()));
    auto *price = addNumber("标准特价：", old.price, "元");
    NextColumn();
    AddField("菜品名称：", new ShownText(dish.Text("cpxx_mc")));
    AddField("会员单价：", new ShownText(dish.Amount("cpxx_hydj").Text()));
    auto *memberPrice = addNumber("会员特价：", old.memberPrice, "元");
    // A member price of zero is shown as a blank field instead of a 0.
    if (old.memberPrice == Money{}) memberPrice->clear(); // members pay what others do

    AddGroup("特价条件");
    auto *period = AddField("适用时段：", new ChoiceEdit(PeriodOptions(db), old.mealPeriod.code));
    auto *perDay = addNumber("每天限供：", old.dailyLimit, "份");
    auto *perTable = addNumber("每桌限供：", old.tableLimit, "份");
    const std::vector<TickEdit *> days = AddWeekdays(old.weekdays);
    AddNote("注：限供数量设置为0时，表示无限制。");

    Required(period, "请选择特价商品适用的就餐时段！");
    // The message is tied to the first tick, but a tick on any day satisfies it.
    Check(
        days.front(), [=] { return std::ranges::any_of(days, &TickEdit::Value); },
        "请至少选择一天，否则该特价永远不会生效！");
    const auto entered = [=] {
        QString weekdays;
        // Ticks and digits share their index, as AddWeekdays makes one tick per digit in the same
        // order. With the first and third ticked, the text is the first and third digit joined.
        for (qsizetype day = 0; day < weekdayDigits.size(); ++day)
            if (days[day]->Value()) weekdays += weekdayDigits[day];
        // The values are given by position, so their order must follow the fields of SpecialPrice.
        // Id, menu and dish pass through unchanged.
        return SpecialPrice{old.id,           old.menu,        old.dish,          price->Value(), memberPrice->Value(),
                            period->Chosen(), perDay->Value(), perTable->Value(), weekdays};
    };
    AskUnlikely([=]() -> std::vector<Unlikely> {
        // Compares the entries with the old price and the dish's normal prices; each result is
        // paired with the field it concerns.
        const UnlikelySpecial unlikely(entered(), old, dish);
        return {{price, unlikely.price}, {memberPrice, unlikely.memberPrice}};
    });
    LeaveLogToRule();
    SaveTo(prices_, entered);
}

std::vector<TickEdit *> tfspecpriceedit::AddWeekdays(const QString &ticked)
{
    std::vector<TickEdit *> days;
    // The first tick gets the caption and the later ones are placed beside it, which puts the week
    // on one line. A day starts ticked when its digit occurs in the stored text.
    for (const QChar digit : weekdayDigits) {
        auto *day = new TickEdit("星期" + WeekdayNames(digit), ticked.contains(digit));
        days.push_back(days.empty() ? AddField("每周的：", day) : AddFieldBeside(days.front(), day));
    }
    AddField("", new ShownText("本菜品将作为特价菜。"));
    return days;
}
