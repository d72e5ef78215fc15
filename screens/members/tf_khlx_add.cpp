#include "screens/members/tf_khlx_add.h"

#include "rules/members/member_types.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/members/tf_hyjffa_add.h"
#include "ui/forms/option_lists.h"

TF_khlx_add::TF_khlx_add(Database &db, const Row *row, const SetupVariant &variant)
    : SchemeDialog(row ? "修改会员类型" : "添加会员类型", "会员类型", "退出(Esc)", variant)
{
    const MemberType old = row ? MemberType::From(*row) : MemberType();
    const Plans discountPlans{"优惠方案", "不参与优惠", variant.rights.discountPlans,
                              [&db] { return OptionsOf(MemberTypes(db).DiscountPlansInUse(), "yhfa_bh", "yhfa_mc"); },
                              [&db, variant] { return tfagioplan(db, nullptr, variant).Run(); }};
    const Plans pointsPlans{"积分方案", "不参与积分", variant.rights.pointsPlans,
                            [&db] { return OptionsOf(MemberTypes(db).PointsPlansInUse(), "hyjffa_bh", "hyjffa_mc"); },
                            [&db, variant] { return TF_hyjffa_add(db, nullptr, variant).Run(); }};
    auto *name = AddField("类型名称：", new TextEdit(old.name));
    auto *discount = AddPlans(discountPlans, old.discountPlan.code);
    auto *points = AddPlans(pointsPlans, old.pointsPlan.code);
    RouteEnter({name, discount, points});

    Required(name, "类型名称不能为空！");
    MustBeUnique(
        name, [=, &db](const QString &typed) { return MemberTypes(db).IsNameTaken(typed, old.row.code); },
        "该类型已经存在！");
    OnSave([=, &db] {
        return MemberTypes(db).Save({old.row, name->Value(), discount->Chosen(), points->Chosen()}, old);
    });
}

ChoiceEdit *TF_khlx_add::AddPlans(const Plans &plans, const QString &chosen)
{
    auto *choice = AddField(plans.what + "：", new ChoiceEdit({}));
    const auto offer = [=](const QString &code) {
        choice->SetOptions(WithFirst({"", plans.none}, plans.inUse()));
        choice->setCurrentIndex(std::max(0, choice->findData(code))); // a plan that was stopped gives way to none
    };
    offer(chosen);
    QPushButton *button = AddButtonBeside(choice, "+", [=] {
        if (!CheckRight(plans.right)) return;
        if (const auto added = plans.add()) offer(*added);
    });
    button->setToolTip("编辑" + plans.what);
    button->setObjectName(button->toolTip());
    return choice;
}
