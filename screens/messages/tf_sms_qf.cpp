#include "screens/messages/tf_sms_qf.h"

#include "core/gbk_text.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "rules/messages/sms_records.h"
#include "rules/messages/sms_settings.h"
#include "screens/messages/number_import.h"
#include "ui/forms/boxes.h"

#include <QStackedLayout>
#include <QTextBlock>

namespace {

constexpr int bytesInSms = 120;
enum Page { InputPage, ResultPage };

// Looks like a mobile or a fixed number. An empty line does no harm.
bool IsPhoneLine(const QString &line)
{
    static const QRegularExpression phone("^([01].{10,11})?$");
    return phone.match(line.trimmed()).hasMatch();
}

QHBoxLayout *AddBar(QVBoxLayout *page)
{
    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    page->setContentsMargins(14, 14, 14, 14);
    page->setSpacing(14);
    page->addLayout(bar);
    return bar;
}

} // namespace

TF_SMS_QF::TF_SMS_QF(Database &db, const QStringList &numbers, const QString &remark)
    : TFbaseform("短信群发"), db_(db), remark_(remark), pages_(new QStackedLayout(this))
{
    pages_->addWidget(MakeInputPage());
    pages_->addWidget(MakeResultPage());
    numbers_->setPlainText(numbers.join('\n'));
    (numbers.isEmpty() ? numbers_ : text_->Memo1)->setFocus();
    resize(760, 480);
}

QWidget *TF_SMS_QF::MakeInputPage()
{
    auto *widget = new QWidget;
    auto *page = new QVBoxLayout(widget);
    auto *columns = new QHBoxLayout;
    columns->setSpacing(14);
    columns->addWidget(MakeNumbers(), 2);
    columns->addWidget(text_ = new SmsTextBox, 3);
    page->addLayout(columns, 1);

    QHBoxLayout *bar = AddBar(page);
    AddButton(bar, "检查手机号是否合法", [this] { CheckNumbers(); });
    AddButton(bar, "内容检查", [this] { CheckContent(); });
    bar->addStretch();
    AddButton(bar, "发送", [this] { Send(); })->setProperty("role", "main"); // no key sends: it can't be taken back
    AddCancelButton(bar, "退出");
    return widget;
}

QWidget *TF_SMS_QF::MakeNumbers()
{
    auto *group = new QGroupBox("手机号码（每行一个）");
    numbers_ = new QPlainTextEdit;
    numbers_->setObjectName("numbers");
    numbers_->setTabChangesFocus(true);
    auto *count = new ShownText("共有0个电话", "caption");
    connect(numbers_, &QPlainTextEdit::textChanged, this, [this, count] {
        const QTextDocument &lines = *numbers_->document();
        const bool endsWithBreak = lines.lastBlock().text().isEmpty();
        count->setText("共有" + QString::number(lines.blockCount() - int(endsWithBreak)) + "个电话");
    });

    const auto take = [this](NumberImport &&import) {
        if (const auto numbers = import.Run()) numbers_->setPlainText(*numbers);
    };
    auto *imports = new QHBoxLayout;
    AddButton(imports, "导入文本文件", [take] { take(TF_SMS_Txt()); });
    AddButton(imports, "导入EXCEL文件", [take] { take(TF_SMS_Excel()); });

    auto *rows = new QVBoxLayout(group);
    rows->addLayout(imports);
    rows->addWidget(numbers_, 1);
    rows->addWidget(count);
    return group;
}

QWidget *TF_SMS_QF::MakeResultPage()
{
    auto *widget = new QWidget;
    auto *page = new QVBoxLayout(widget);
    auto *group = new QGroupBox("返回信息");
    result_ = new QPlainTextEdit;
    result_->setObjectName("result");
    result_->setReadOnly(true);
    (new QVBoxLayout(group))->addWidget(result_);
    page->addWidget(group, 1);

    QHBoxLayout *bar = AddBar(page);
    bar->addStretch();
    AddButton(bar, "返回", [this] { pages_->setCurrentIndex(InputPage); });
    AddCancelButton(bar, "退出");
    return widget;
}

int TF_SMS_QF::exec()
{
    const SmsAccount account = SmsSettings(db_).Account();
    const SmsGateway::Login login = AnswerAside([&] {
        SmsGateway::Logout();
        return SmsGateway::LoginSmsAccount(account);
    });
    if (!login.IsDone()) ShowMessageBox(login.Failure());
    return TFbaseform::exec();
}

bool TF_SMS_QF::MustHaveNumbers(const QString &complaint)
{
    if (!Numbers().isEmpty()) return true;
    ShowMessageBox(complaint);
    numbers_->setFocus();
    return false;
}

void TF_SMS_QF::CheckNumbers()
{
    if (!MustHaveNumbers("请输入发送短信手机号码！")) return;
    for (QTextBlock line = numbers_->document()->begin(); line.isValid(); line = line.next()) {
        if (IsPhoneLine(line.text())) continue;
        ShowMessageBox("有非法的手机号[" + line.text().trimmed() + "]，请修改后再发送短信！");
        QTextCursor whole(line);
        whole.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
        numbers_->setTextCursor(whole);
        return numbers_->setFocus();
    }
    ShowSuccessBox("检查完成，所有手机号全部合法！");
}

void TF_SMS_QF::CheckContent()
{
    if (!text_->MustBeFilled("请输入发送短信内容！")) return;
    const QString text = text_->Memo1->Value();
    const SmsGateway::Check check = AnswerAside([&] { return SmsGateway::CheckSmsContent(text); });
    if (check.isAllowed) return ShowSuccessBox(check.message);
    ShowMessageBox("短信内容包含有非法字符[" + check.message + "]");
    text_->Select(check.message);
}

void TF_SMS_QF::Send()
{
    if (!MustHaveNumbers("发送手机号不能为空,请重新输入！") || !text_->MustBeFilled()) return;
    const QString numbers = Numbers(), text = text_->Memo1->Value();
    if (GbkBytes(text).size() > bytesInSms &&
        ShowCautionBox("短信内容过长，可能会导致内容接收不全，是否继续?") != BoxAnswer::Confirmed)
        return;
    const SmsGateway::Check check = AnswerAside([&] { return SmsGateway::CheckSmsContent(text); });
    if (!check.isAllowed) {
        ShowMessageBox("短信合法性检查未通过，原因：<br>[" + check.message + "]");
        return text_->Select(check.message);
    }

    const SmsGateway::Sending sending = AnswerAside([&] { return SmsGateway::Send(numbers, text); });
    QString result = sending.ResultText();
    if (!sending.failedNumbers.isEmpty()) result += "\n发送失败的手机号：" + sending.failedNumbers;
    SmsRecords(db_).Add({numbers, text, result, remark_});
    result_->setPlainText(result);
    pages_->setCurrentIndex(ResultPage);
}

void ShowGroupSms() { TF_SMS_QF(DM().db).exec(); }
