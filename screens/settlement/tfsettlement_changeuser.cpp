/*
 * Asks for an operator and his password and gives his code once WhyNot has no objection to the
 * pair. The authorisation object is used by reference until saving, so it has to outlive the
 * dialog.
 */
#include "screens/settlement/tfsettlement_changeuser.h"

#include "ui/forms/password_edit.h"

TFsettlement_changeuser::TFsettlement_changeuser(const WaiverAuthorisation &operators)
    : TillDialog("免单优惠授权", "授权操作员")
{
    const std::vector<Option> others = OptionsOf(operators.Operators(), "czy_bh", "czy_mc");
    auto *who = AddField("操作员：", new ChoiceEdit(others, others.empty() ? QString() : others.front().code));
    auto *password = AddField("密码：", new PasswordEdit);
    OnEnterIn(password);
    LeaveLogToRule();
    OnSave([=, &operators] {
        // The refusal says which of the two fields is at fault.
        if (const auto refusal = operators.WhyNot(who->Value(), password->text()))
            Refuse(refusal->isPassword ? static_cast<QWidget *>(password) : who, refusal->text);
        return who->Value();
    });
}
