/*
 * Changes one operator's password: the two entries of the new one must agree and the present one
 * must fit before the save handler stores it. ChangeOperatorPassword opens the dialog for callers
 * that have just a code and a name.
 */
#include "screens/staff/tfuser_psw.h"

#include "core/tdm.h"
#include "ui/forms/password_edit.h"

tfuser_psw::tfuser_psw(Operators &operators, const QString &code, const QString &name)
    : TillDialog("修改操作员登录密码", "密码")
{
    AddField("操 作 员：", new ShownText(name.trimmed(), "title"));
    auto *present = AddField("当前密码：", new PasswordEdit);
    auto *wanted = AddField("新 密 码：", new PasswordEdit);
    auto *repeated = AddField("确认密码：", new PasswordEdit);
    OnEnterIn(repeated);

    Check(
        wanted, [=] { return wanted->Value() == repeated->Value(); }, "两次输入的新密码不一致。请检查！");
    Check(
        present, [=, &operators] { return operators.PasswordFits(code, present->Value()); }, "密码输入错误。请检查！");
    LeaveLogToRule();
    OnSave([=, &operators] {
        operators.ChangePassword(code, wanted->Value());
        return code;
    });
}

void ChangeOperatorPassword(const QString &code, const QString &name)
{
    // The dialog's handlers refer to this local, which outlives the dialog made in the next
    // statement.
    Operators operators(DM().db);
    tfuser_psw(operators, code.trimmed(), name).Run();
}
