/*
 * Edits the name, amount and bonus of one top-up preset and saves it through TopUpBonus. A row
 * makes it change that preset, no row adds one. Checks on the name and a question about an
 * unusually high bonus are set up for the time of saving.
 */
#include "screens/members/tf_dzycz.h"

#include "rules/members/top_up_bonus.h"

TF_dzycz::TF_dzycz(Database &db, const Row *row, const SetupVariant &variant)
    : SchemeDialog(row ? "修改自定义折兑比例" : "添加自定义折兑比例", "折兑比例", "取消(Esc)", variant)
{
    const TopUpPreset old = row ? TopUpPreset::From(*row) : TopUpPreset();
    auto *name = AddField("储值名称：", new TextEdit(old.name));
    // A refund can take its bonus back.
    auto *paid = AddField("储值金额：", (new MoneyEdit(old.paid))->AllowNegative());
    auto *bonus = AddField("赠送金额：", (new MoneyEdit(old.bonus))->AllowNegative());
    for (MoneyEdit *amount : {paid, bonus}) AddTextBeside(amount, "元");
    RouteEnter({name, paid, bonus});

    Required(name, "储值名称不能为空，请重新输入！");
    MustBeUnique(
        name, [=, &db](const QString &typed) { return TopUpBonus(db).IsNameTaken(typed, old.row.code); },
        "该储值名称已经存在！");
    AskUnlikely([=]() -> std::vector<Unlikely> {
        const Money payment = paid->Value(), extra = bonus->Value();
        const bool isAsBefore = row && payment == old.paid && extra == old.bonus;
        // Only a positive bonus above the payment is questioned: 100 with a bonus of 100 passes,
        // 100 with 200 asks and names 300 as the sum. Amounts that were left as they were aren't
        // questioned again.
        if (extra <= Money{} || extra <= payment || isAsBefore) return {};
        return {{bonus, "会员交费" + payment.Text() + "元，另外赠送" + extra.Text() + "元，卡内将存入" +
                            (payment + extra).Text() + "元。"}};
    });
    OnSave([=, &db] { return TopUpBonus(db).Save({old.row, name->Value(), paid->Value(), bonus->Value()}, old); });
}
