#include "screens/staff/tfuseredit.h"

#include "ui/forms/click_selects.h"
#include "ui/forms/password_edit.h"

#include <QRegularExpressionValidator>

namespace {

const Money noLimit = Money::Whole(9999999999);

} // namespace

tfuseredit::tfuseredit(Operators &operators, const OperatorGroups &groups, const Row *row, const QString &newInGroup)
    : EditDialog(row ? "修改操作员" : "新增操作员", "操作员信息", "保存(F5)")
{
    const Operator old = row ? Operator::From(*row) : Operator();
    auto *code = AddField("登录编号：", new CodeEdit(old.row.code));
    code->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]{0,4}"), code));
    code->setDisabled(row);
    auto *name = AddField("操作员名称：", new TextEdit(old.name));
    auto *password = AddField("登录密码：", new PasswordEdit(old.password));
    auto *repeated = AddField("确认密码：", new PasswordEdit(old.password));
    auto *group = AddField("所属权限组：",
                           new ChoiceEdit(OptionsOf(groups.List(), "czyqx_bh", "czyqx_mc"),
                                          row || newInGroup == superGroup ? old.group.code : newInGroup));
    auto *state = AddField("可用状态：",
                           new ChoiceEdit({{"1", "正常可用"}, {"0", "停止使用"}}, old.mayLogIn ? "1" : "0"));
    auto *waiver = AddField("免单限额：", new MoneyEdit(old.waiverLimit));
    waiver->setObjectName("limit");
    auto *rate = AddField("任意打折上限：", new RateEdit(old.lowestRate));
    AddNote("注:0表示无任意折限制。0.8表示上限为八折,1表示不能进行打折。");
    auto *remark = AddField("备    注：", new TextEdit(old.remark));
    auto *card = AddField("识别卡编号：", new CodeEdit(old.card, 50));
    SelectTextOnClick(*card); // the next card that is read replaces it
    card->setToolTip("操作员的身份识别卡编号");
    AddNote("(用于操作员在触摸屏端软件刷卡登录)");

    // Administrators waive what they like.
    const auto showLimit = [=] {
        const bool all = group->Value() == superGroup;
        if (all) waiver->SetValue(noLimit);
        else if (waiver->Value() == noLimit) waiver->SetValue({});
        waiver->setDisabled(all);
        waiver->setToolTip(all ? "属于管理员权限组的操作员，无免单限额！" : "免单操作时，最多可免除的金额！");
    };
    connect(group, &QComboBox::currentIndexChanged, this, showLimit);
    showLimit();

    Required(code, "请填写操作员登录编号！");
    if (!row)
        Check(
            code, [=, &operators] { return !operators.IsCodeTaken(code->Value()); },
            "该操作员登录编号已经存在。请检查！");
    Check(
        code, [=] { return code->Value().size() == 4; }, "该操作员登录编号的长度为4个数字。请检查！");
    Required(name, "请填写操作员名称！");
    Check(
        name, [=, &operators] { return !operators.IsNameTaken(name->Value(), old.row.code); },
        "该操作员名称已经存在！");
    Check(
        password, [=] { return password->Value() == repeated->Value(); }, "两次输入的操作员登录密码不一致。请检查！");
    Check(
        rate, [=] { return rate->Value() >= Rate{} && rate->Value() <= Rate::Whole(1); },
        "任意打折上限只能是0~1之间的数值！0.8表示八折。");
    Required(group, "请选择当前操作员所属的权限组！");
    AskUnlikely([=]() -> std::vector<Unlikely> {
        const Rate half("0.5"), lowest = rate->Value(); // "0.1" may have been meant as 10 % off
        const bool isAsBefore = row && old.lowestRate == lowest && old.group.code != superGroup;
        if (lowest >= half || group->Value() == superGroup || isAsBefore) return {};
        const QString who = "[" + name->Value() + "]";
        const QString effect = lowest == Rate{}
                                   ? "表示" + who + "打折不受限制，打到一折也可以。"
                                   : who + "可以把100元打到" + Money::Whole(100).Times(lowest).Shortest() + "元。";
        return {{rate, "任意打折上限为" + lowest.Shortest() + "，" + effect}};
    });
    LeaveLogToRule();
    SaveTo(operators, [=] {
        return Operator{{code->Value(), old.row.id},
                        name->Value(),
                        password->Value(),
                        group->Chosen(),
                        state->Value() == "1",
                        waiver->Value(),
                        rate->Value(),
                        remark->Value(),
                        card->Value()};
    });
}
