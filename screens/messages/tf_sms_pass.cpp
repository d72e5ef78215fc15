#include "screens/messages/tf_sms_pass.h"

#include "core/system_log.h"
#include "devices/run_aside.h"
#include "rules/messages/sms_settings.h"
#include "ui/forms/password_edit.h"

TF_SMS_Pass::TF_SMS_Pass(Database &db) : EditDialog("修改密码", "短信账号的密码")
{
    auto *old = AddField("原密码：", new PasswordEdit);
    auto *fresh = AddField("新密码：", new PasswordEdit);
    auto *again = AddField("确认密码：", new PasswordEdit);

    Required(fresh, "用户密码不能为空,请重新输入！");
    Check(
        again, [=] { return again->Value() == fresh->Value(); }, "两次输入的密码不一致，请重新输入！");
    LeaveLogToRule();
    OnSave([=, &db] {
        const QString oldPassword = old->Value();
        const SmsAccount before = SmsSettings(db).Account();
        SmsAccount account = before;
        account.password = fresh->Value();
        if (!AnswerAside([&] { return SmsGateway::ChangePassword(oldPassword, account.password); }))
            throw Error("短信网关没有修改密码！请检查原密码，或在短信网关上修改后重新登录。");
        Transaction change(db, Transaction::EndOfWork); // the gateway knows the new one already
        SmsSettings(change).SaveAccount(account, before);
        WriteSystemLog(change, "修改短信设置", "用户密码已更改", setupLogModule);
        change.Commit();
        return account.name;
    });
}
