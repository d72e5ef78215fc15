#include "screens/messages/sms_panel.h"

#include "core/clock.h"
#include "core/setting_log.h"
#include "core/system_log.h"
#include "devices/run_aside.h"
#include "rules/messages/member_messages.h"
#include "screens/messages/sms_lines.h"
#include "screens/messages/sms_templates.h"
#include "screens/messages/tf_sms_hygl.h"
#include "screens/messages/tf_sms_jl.h"
#include "screens/messages/tf_sms_pass.h"
#include "screens/messages/tf_sms_qf.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/plain_button.h"

namespace {

QString TurnedText(const TickEdit &tick) { return tick.text() + (tick.Value() ? "：原否，现是" : "：原是，现否"); }

bool MustBeFilled(TextEdit &field, const QString &complaint)
{
    if (!field.Value().isEmpty()) return true;
    ShowMessageBox(complaint, "系统信息");
    field.setFocus();
    return false;
}

} // namespace

SmsPanel::SmsPanel(tdm &dm) : dm_(dm), before_(SmsSettings(dm.db).Account())
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(14);
    page->addWidget(MakeAccount());
    page->addWidget(MakeMessages());
    page->addLayout(MakeButtons());
    page->addStretch();
    setFocusProxy(name_);
}

QWidget *SmsPanel::MakeAccount()
{
    auto *fields = new QFormLayout;
    fields->addRow("用户名称：", name_ = new TextEdit(before_.name));
    fields->addRow("用户密码：", password_ = new PasswordEdit(before_.password));
    fields->addRow("选择网络：", line_ = new ChoiceEdit(SmsLines(), QString::number(before_.line)));
    auto *automatic = new TickEdit("软件启动时自动登录", SmsSettings::LogsInAtStart());
    OnClick(automatic, [automatic] {
        const SettingLog log("修改短信设置", TurnedText(*automatic));
        StoreInFiles([automatic] { SmsSettings::SetLogsInAtStart(automatic->Value()); });
    });
    fields->addRow("", automatic);
    fields->addRow("剩余条数：", balance_ = new ShownText);
    fields->addRow("", state_ = new ShownText(SmsGateway::Login{}.Status(), "caption"));

    auto *buttons = new QVBoxLayout;
    buttons->addWidget(PlainButton("登录", [this] { LoginClick(); }));
    buttons->addWidget(PlainButton("显示余额", [this] { ShowBalance(AnswerAside(SmsGateway::MessagesLeft)); }));
    buttons->addWidget(PlainButton("修改密码", [this] {
        if (!TF_SMS_Pass(dm_.db).Run()) return;
        before_.password = SmsSettings(dm_.db).Account().password;
        password_->SetValue(before_.password);
    }));
    buttons->addStretch();

    auto *group = new QGroupBox("短信账号");
    auto *columns = new QHBoxLayout(group);
    columns->setSpacing(14);
    columns->addLayout(fields, 1);
    columns->addLayout(buttons);
    return group;
}

QWidget *SmsPanel::MakeMessages()
{
    auto *group = new QGroupBox("自动发送");
    auto *rows = new QGridLayout(group);
    rows->setColumnStretch(0, 1);
    for (const auto &[each, caption] : {std::pair{AutomaticSms::Birthday, "会员生日发送短信"},
                                        {AutomaticSms::TopUp, "会员储值交费时发送短信"},
                                        {AutomaticSms::Spending, "会员消费时发送短信"}}) {
        const AutomaticSms kind = each;
        auto *tick = new TickEdit(caption, SmsSettings(dm_.db).Template(kind).isOn);
        QPushButton *edit = PlainButton("设置短信内容", [this, kind] { EditSmsTemplate(dm_.db, kind); });
        edit->setEnabled(tick->Value());
        connect(tick, &QCheckBox::toggled, edit, &QWidget::setEnabled);
        OnClick(tick, [this, kind, tick] {
            const SettingLog log("修改短信设置", TurnedText(*tick));
            Transaction change(dm_.db);
            SmsSettings(change).Switch(kind, tick->Value());
            change.Commit();
        });
        rows->addWidget(tick, int(kind), 0);
        rows->addWidget(edit, int(kind), 1);
    }
    return group;
}

QLayout *SmsPanel::MakeButtons()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(14);
    row->addWidget(PlainButton("自定义短信群发", [this] {
        if (CheckRight(toGroup)) ShowGroupSms();
    }));
    row->addWidget(PlainButton("会员短信群发", [this] {
        if (CheckRight(toMembers)) ShowMemberSms();
    }));
    row->addWidget(PlainButton("发送短信记录", [this] {
        if (CheckRight(history)) TF_SMS_jl(dm_.db, TF_SMS_jl::SmsWindow).exec();
    }));
    return row;
}

void SmsPanel::Open()
{
    MemberMessages::QueueBirthdaySms(dm_.db, Today());
    if (SmsSettings::LogsInAtStart()) Login();
}

void SmsPanel::Close()
{
    if (auto sender = std::move(sender_)) RunAside([&] { sender.reset(); }); // it may be waiting for the gateway
}

SmsAccount SmsPanel::Typed() const { return {name_->Value(), password_->Value(), line_->currentIndex()}; }

void SmsPanel::LoginClick()
{
    if (!MustBeFilled(*name_, "用户名称不能为空,请重新输入！") ||
        !MustBeFilled(*password_, "用户密码不能为空,请重新输入！"))
        return;
    const SmsGateway::Login login = Login();
    if (!login.IsRefused()) {
        const SettingLog log("修改短信设置",
                             ChangesText({{"用户名称", before_.name, name_->Value()},
                                          {"选择网络", line_->itemText(before_.line), line_->currentText()}}) +
                                 SecretChangeText("用户密码", before_.password, password_->Value()));
        Transaction change(dm_.db);
        SmsSettings(change).SaveAccount(Typed(), before_);
        change.Commit();
        before_ = Typed();
    }
    if (login.IsDone()) ShowSuccessBox("登录成功！", "系统信息");
    else ShowMessageBox(login.Failure(), "系统信息");
}

// A gateway that doesn't answer now may do so later: the sender starts all the same.
SmsGateway::Login SmsPanel::Login()
{
    const SmsAccount account = Typed();
    const SmsGateway::Login login = AnswerAside([&] { return SmsGateway::LoginSmsAccount(account); });
    state_->setText(login.Status());
    if (login.IsRefused()) return login;
    if (!sender_) sender_ = std::make_unique<SmsSender>([&dm = dm_] { return dm.SecondConnection(); });
    ShowBalance(login.messagesLeft);
    if (onLogin) onLogin(login.Status());
    return login;
}

void SmsPanel::ShowBalance(std::optional<int> messagesLeft)
{
    balance_->setText(messagesLeft ? QString::number(*messagesLeft) : "短信网关没有提供");
}
