#include "screens/settlement/tfsettlement_hangup.h"

TFsettlement_hangup::TFsettlement_hangup(const ChargeTask &task) : TillDialog("会员挂账金额", "挂账信息")
{
    AddField("会员卡号：", new ShownText(task.cardNumber));
    AddField("会员名称：", new ShownText(task.name));
    auto *amount = AddField("挂账金额：", (new MoneyEdit(task.due))->AllowNegative());
    auto *note = AddField("挂账备注：", new TextEdit({}, 199));
    OnEnterIn(note);
    MustBeNumber(amount, "挂账金额填写不正确。请重新输入！");
    OnSave([=, this] {
        Refuse(amount, WhyNotCharge(amount->Value(), task.due));
        entered_ = {amount->Value(), note->Value()};
        return QString();
    });
}

std::optional<Payment> TFsettlement_hangup::Run() { return EditDialog::Run() ? std::optional(entered_) : std::nullopt; }
