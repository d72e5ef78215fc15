#include "screens/members/tfsettlement_member_pass.h"

#include "rules/members/member_register.h"
#include "rules/members/members.h"
#include "ui/forms/password_edit.h"

tfsettlement_member_pass::tfsettlement_member_pass(const QString &cardNumber, const QString &name,
                                                   std::function<bool(const QString &)> fits)
    : TillDialog("请输入会员消费密码", "会员信息")
{
    AddField("会员卡号：", new ShownText(cardNumber));
    AddField("会员名称：", new ShownText(name));
    auto *password = AddField("消费密码：", new PasswordEdit);
    OnEnterIn(password);
    LeaveLogToRule();
    OnSave([=] {
        if (!fits(password->text())) Refuse(password, "密码不正确。请重新输入！");
        return QString();
    });
}

std::optional<QString> AskMemberPassword(tdm &dm, const QString &member)
{
    const Member who = MemberRegister(dm.db).Read(member);
    if (who.password.trimmed().isEmpty()) return QString();
    QString password;
    tfsettlement_member_pass question(who.card, who.name, [&](const QString &typed) {
        password = typed;
        return Members(dm.db).PasswordIs(member, typed);
    });
    question.setWindowTitle("会员卡充值、消费时密码验证");
    return question.Run() ? std::optional(password) : std::nullopt;
}
