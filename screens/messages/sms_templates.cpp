#include "screens/messages/sms_templates.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "ui/forms/captioned_field.h"

SmsTemplateDialog::SmsTemplateDialog(Database &db, AutomaticSms kind, const QString &title,
                                     const QStringList &placeholders)
    : TFbaseform(title), stored_(SmsSettings(db).Template(kind)), page_(new QVBoxLayout(this))
{
    page_->setContentsMargins(14, 14, 14, 14);
    page_->setSpacing(10);
    auto *text = new SmsTextBox(stored_.text);
    page_->addWidget(text, 1);
    page_->addWidget(new ShownText("<>中的内容为系统参数，具体参数请参考下面列表。"));

    constexpr int namesInLine = 5;
    QString names;
    for (int first = 0; first < placeholders.size(); first += namesInLine)
        names += placeholders.mid(first, namesInLine).join("  ") + '\n';
    auto *Memo2 = new QPlainTextEdit(names + "系统发送短信时会自动把以上参数替换为相应的内容。");
    Memo2->setObjectName("Memo2");
    Memo2->setReadOnly(true);
    Memo2->setFocusPolicy(Qt::ClickFocus);
    Memo2->setFixedHeight(90);
    page_->addWidget(Memo2);

    QHBoxLayout *bar = AddButtonRow(page_);
    AddMainButton(bar, "保存", [this, &db, kind, text] {
        if (!text->MustBeFilled()) return;
        const SettingLog log("修改" + windowTitle(), ChangesText(shown_, ReadFields(*this)) +
                                                         ChangesText({{"自动发送", stored_.isOn ? "是" : "否", "是"}}));
        Transaction change(db);
        SmsSettings(change).SaveTemplate(kind, {true, text->Memo1->Value(), choice_()});
        change.Commit();
        accept();
    });
    AddCancelButton(bar, "退出");
    text->Memo1->setFocus();
    resize(540, 400);
    shown_ = ReadFields(*this);
}

void SmsTemplateDialog::AddChoice(const QString &before, QWidget *field, const QString &behind,
                                  std::function<int()> value)
{
    auto *row = new QHBoxLayout;
    AddCaptioned(row, before, field);
    row->addWidget(new QLabel(behind), 1);
    page_->insertLayout(0, row);
    choice_ = std::move(value);
    shown_ = ReadFields(*this);
}

TF_SMS_srtx::TF_SMS_srtx(Database &db)
    : SmsTemplateDialog(db, AutomaticSms::Birthday, "会员生日短信内容",
                        {"<会员卡号>", "<会员姓名>", "<当前日期>", "<当前时间>", "<生日日期>"})
{
    auto *days = new NumberEdit(stored_.choice);
    AddChoice("会员生日提前", days, "天提醒", [days] { return days->Value(); });
}

TF_SMS_Hycz::TF_SMS_Hycz(Database &db)
    : SmsTemplateDialog(
          db, AutomaticSms::TopUp, "会员储值短信",
          {"<会员卡号>", "<会员姓名>", "<交费金额>", "<当前积分>", "<卡内余额>", "<当前日期>", "<当前时间>"})
{
}

TF_SMS_Hyxf::TF_SMS_Hyxf(Database &db)
    : SmsTemplateDialog(db, AutomaticSms::Spending, "会员消费短信",
                        {"<会员卡号>", "<会员姓名>", "<消费金额>", "<累计消费>", "<本次积分>", "<当前积分>",
                         "<卡内余额>", "<当前日期>", "<当前时间>", "<储值卡消费>"})
{
    auto *whom = new ChoiceEdit({{"0", "所有会员"}, {"1", "储值消费的会员"}, {"2", "非储值消费会员"}},
                                QString::number(stored_.choice));
    AddChoice("发送短信的会员：", whom, {}, [whom] { return whom->Value().toInt(); });
}

bool EditSmsTemplate(Database &db, AutomaticSms kind)
{
    switch (kind) {
    case AutomaticSms::Birthday: return TF_SMS_srtx(db).exec() == QDialog::Accepted;
    case AutomaticSms::TopUp: return TF_SMS_Hycz(db).exec() == QDialog::Accepted;
    default: return TF_SMS_Hyxf(db).exec() == QDialog::Accepted;
    }
}
