#include "screens/messages/sms_text_box.h"

#include "ui/forms/boxes.h"

namespace {
constexpr int charactersInSms = 60;
}

SmsTextBox::SmsTextBox(const QString &text) : QGroupBox("短信内容"), Memo1(new MemoEdit)
{
    Memo1->setObjectName("Memo1");
    auto *left = new ShownText("您还可以输入60个汉字", "caption");
    auto *rows = new QVBoxLayout(this);
    rows->addWidget(Memo1, 1);
    rows->addWidget(left);
    connect(Memo1, &QPlainTextEdit::textChanged, this, [this, left] {
        left->setText("您还可以输入" + QString::number(charactersInSms - Memo1->Value().toUcs4().size()) + "个字");
    });
    if (!text.isEmpty()) Memo1->setPlainText(text);
}

bool SmsTextBox::MustBeFilled(const QString &complaint)
{
    if (!Memo1->Value().isEmpty()) return true;
    ShowMessageBox(complaint);
    Memo1->setFocus();
    return false;
}

void SmsTextBox::Select(const QString &words)
{
    Memo1->setFocus();
    Memo1->moveCursor(QTextCursor::Start);
    Memo1->find(words, QTextDocument::FindCaseSensitively);
}
