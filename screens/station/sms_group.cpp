/*
 * Edits the text message account and the switches for automatic messages. Load remembers the
 * stored account and which switches were on; Save compares with that and writes in the caller's
 * transaction. Two actions don't wait for Save: a successful test login stores the account, and
 * editing a template stores its text. Both update the remembered state, so that a later Save
 * starts from what is really stored.
 */
#include "screens/station/sms_group.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "devices/run_aside.h"
#include "screens/messages/sms_lines.h"
#include "screens/messages/sms_templates.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/plain_button.h"

namespace {
const QString logIn = "登录测试", logOut = "退出登录";
}

SmsGroup::SmsGroup(Database &db)
    : QGroupBox("短信群发设置"), db_(db), test_(PlainButton(logIn, [this] { TestLogin(); }))
{
    auto *account = new QFormLayout;
    account->addRow("短信账号：", name_ = new TextEdit);
    account->addRow("密码：", password_ = new PasswordEdit);
    password_->setAccessibleName("短信密码");
    account->addRow("网络线路：", line_ = new ChoiceEdit(SmsLines(), "0"));

    auto *columns = new QHBoxLayout(this);
    columns->addLayout(account, 1);
    columns->addWidget(test_, 0, Qt::AlignTop);
    columns->addSpacing(14);
    auto *messages = new QGridLayout;
    columns->addLayout(messages);
    AddMessage(messages, AutomaticSms::Birthday, "会员生日时发短信", "短信格式");
    AddMessage(messages, AutomaticSms::TopUp, "会员续费时发短信", "短信格式");
    AddMessage(messages, AutomaticSms::Spending, "会员消费时发送短信", "设置短信格式");
}

void SmsGroup::AddMessage(QGridLayout *rows, AutomaticSms kind, const QString &caption, const QString &link)
{
    auto *tick = switches_[kind] = new TickEdit(caption, false);
    auto *edit = PlainButton(link, [this, kind] { EditTemplate(kind); });
    // Matches the unticked box. The signal below comes only on a change, and also when Load sets
    // the tick.
    edit->setEnabled(false);
    connect(tick, &QCheckBox::toggled, edit, &QWidget::setEnabled);
    OnClick(tick, [this, kind, tick] { // without a text it stays off
        if (tick->Value() && !EditTemplate(kind)) tick->setChecked(false);
    });
    // The enum's number is the row in the grid, so two kinds must not share one.
    rows->addWidget(tick, int(kind), 0);
    rows->addWidget(edit, int(kind), 1);
}

bool SmsGroup::EditTemplate(AutomaticSms kind)
{
    if (!EditSmsTemplate(db_, kind)) return false;
    // The template is stored now, whatever becomes of the page. Noting the kind lets Save switch
    // it off again if the tick is removed before saving.
    wereOn_.insert(kind);
    ShowSuccessBox("保存成功！");
    return true;
}

SmsAccount SmsGroup::Typed() const { return {name_->Value(), password_->Value(), line_->currentIndex()}; }

void SmsGroup::TestLogin()
{
    // The button's caption is the only record of being logged in, so both captions must stay
    // distinct.
    if (test_->text() == logOut) {
        RunAside(SmsGateway::Logout);
        return test_->setText(logIn);
    }
    if (name_->Value().isEmpty()) {
        ShowMessageBox("请填写短信登录帐号后再进行测试！");
        return name_->setFocus();
    }
    SmsAccount account = Typed();
    account.line = SmsSettings(db_).Account().line; // another line counts once it is stored
    const SmsGateway::Login login = AnswerAside([&] { return SmsGateway::LoginSmsAccount(account); });
    // A failed login leaves the stored account and the button unchanged.
    if (!login.IsDone()) return ShowMessageBox(login.Failure());
    test_->setText(logOut);
    const SettingLog log("修改短信设置",
                         ChangesText({{"短信账号", before_.name, name_->Value()},
                                      {"网络线路", line_->itemText(before_.line), line_->currentText()}}) +
                             SecretChangeText("短信密码", before_.password, password_->Value()));
    Transaction change(db_);
    SmsSettings(change).SaveAccount(Typed(), before_);
    change.Commit();
    // Must follow the commit: the next comparison, here or in Save, is then made with the account
    // just stored.
    before_ = Typed();
}

void SmsGroup::Load()
{
    const SmsSettings settings(db_);
    before_ = settings.Account();
    name_->SetValue(before_.name);
    password_->SetValue(before_.password);
    line_->setCurrentIndex(before_.line);
    // Load can run again after a saving, and kinds from the earlier round must not linger.
    wereOn_.clear();
    for (const auto &[kind, tick] : switches_) {
        tick->setChecked(settings.Template(kind).isOn);
        if (tick->Value()) wereOn_.insert(kind);
    }
}

void SmsGroup::Save(Transaction &change) const
{
    SmsSettings settings(change);
    settings.SaveAccount(Typed(), before_);
    // Only kinds that were on, or whose template was edited since, can need switching off. Saving
    // an empty template does that. Ticked kinds are left alone, as EditTemplate has stored their
    // text already.
    for (const AutomaticSms kind : wereOn_)
        if (!switches_.at(kind)->Value()) settings.SaveTemplate(kind, {});
}
