/*
 * Serves two occasions with one dialog: without a notice the login at the start, with one a login
 * in the middle of the work. The save handler looks the operator up by name, lets Login::Enter
 * decide and turns its outcomes into refusals at the field concerned.
 */
#include "screens/staff/tf_u_dl.h"

#include "core/system_log.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/typed_choice.h"

TF_U_dl::TF_U_dl(const QString &module, const QString &notice) : TillDialog("用户登录", module), login_(DM(), module)
{
    const bool isAtWork = !notice.isEmpty();
    if (isAtWork) AddNote(notice);
    auto *name = AddField("用户名称：", new TypedChoice);
    for (const Row &who : login_.Operators()) name->addItem(who.Trimmed("czy_mc"));
    name->setObjectName("cxComboBox1");
    if (isAtWork) name->setCurrentText(DM().login.OperatorName);
    auto *password = AddField("登录密码：", new PasswordEdit);
    password->setObjectName("cxTextEdit1");
    OnEnterIn(password);

    LeaveLogToRule();
    OnSave([=, this] {
        const auto who = login_.ByName(name->currentText());
        // The lines below count on Refuse not coming back, since who is dereferenced there.
        if (!who || !who->Flag("czy_zt")) Refuse(name, "用户名称不存在，请重新输入！");
        const Login::Outcome outcome = login_.Enter(who, password->text(),
                                                    isAtWork ? Login::Occasion::Again : Login::Occasion::Sibling);
        if (outcome == Login::Outcome::WrongPassword) Refuse(password, "用户密码不正确，请重新输入！");
        if (outcome == Login::Outcome::OnlineAlready)
            Refuse(name, "请选择其它用户，该用户已经登录！" + login_.WhereOnline(*who));
        // At the start MemberProgram::LogIn writes this entry after the dialog; in the middle of
        // the work nobody else does.
        if (isAtWork) WriteSystemLog("用户登录", "操作员：[" + DM().login.OperatorName + "]登录", module);
        return DM().login.OperatorCode;
    });
}
