#include "screens/settlement/tfsettlement_changeuser.h"

TFsettlement_changeuser::TFsettlement_changeuser(const WaiverAuthorisation &operators) : TillDialog("免单优惠授权", "授权操作员")
{
    std::vector<Option> others;
    for (const Row &one : operators.Operators()) others.push_back({one.Trimmed("czy_bh"), one.Trimmed("czy_mc")});
    auto *who = AddField("操作员：", new ChoiceEdit(others, others.empty() ? QString() : others.front().code));
    auto *password = AddField("密码：", new TextEdit);
    password->setEchoMode(QLineEdit::Password);
    OnEnterIn(password);
    OnSave([=, &operators] {
        if (const auto refusal = operators.WhyNot(who->Value(), password->text()))
            Refuse(refusal->isPassword ? static_cast<QWidget *>(password) : who, refusal->text);
        return who->Value();
    });
}
