/*
 * Asks for a member's password and closes on saving only if the caller's check, fits, says yes.
 * The empty result carries no data; it only means that the password was right.
 */
#include "screens/settlement/tfsettlement_member_pass.h"

#include "ui/forms/password_edit.h"

tfsettlement_member_pass::tfsettlement_member_pass(const QString &cardNumber, const QString &name,
                                                   std::function<bool(const QString &)> fits)
    : TillDialog("请输入会员消费密码", "会员信息")
{
    AddField("会员卡号：", new ShownText(cardNumber));
    AddField("会员名称：", new ShownText(name));
    auto *password = AddField("消费密码：", new PasswordEdit);
    OnEnterIn(password);
    OnSave([=] {
        if (!fits(password->text())) Refuse(password, "密码不正确。请重新输入！");
        return QString();
    });
}
