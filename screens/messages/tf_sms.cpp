#include "screens/messages/tf_sms.h"

#include "rules/front_rights.h"
#include "screens/messages/tf_sms_hygl.h"
#include "screens/messages/tf_sms_qf.h"
#include "ui/forms/commands.h"

TF_SMS::TF_SMS(tdm &dm, std::function<void(const QString &)> onLogin) : TFbaseform("短信设置"), panel_(new SmsPanel(dm))
{
    panel_->onLogin = std::move(onLogin);
    panel_->history = FrontRight::sentSms; // as at the front desk
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    AddCancelButton(bar, "退出(Esc)");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 14);
    page->addWidget(panel_, 1);
    page->addLayout(bar);
    page->setSpacing(14);
    panel_->setFocus();
    setMinimumWidth(480);
}

void TF_SMS::GuardSending()
{
    panel_->toMembers = FrontRight::memberSms;
    panel_->toGroup = FrontRight::groupSms;
}

int TF_SMS::exec()
{
    ShowErrorsOf([this] { panel_->Open(); });
    const int result = TFbaseform::exec();
    panel_->Close();
    return result;
}
