#pragma once

#include "screens/messages/sms_text_box.h"
#include "ui/forms/tfbaseform.h"

class QStackedLayout;

// One message to a list of numbers, straight through the gateway.
class TF_SMS_QF : public TFbaseform {
public:
    // `remark` is that of its record.
    explicit TF_SMS_QF(Database &db, const QStringList &numbers = {}, const QString &remark = "自定义群发");

    int exec() override; // logs the house's account in first

private:
    QWidget *MakeInputPage();
    QWidget *MakeNumbers();
    QWidget *MakeResultPage();
    QString Numbers() const { return numbers_->toPlainText().trimmed(); }
    bool MustHaveNumbers(const QString &complaint);
    void CheckNumbers();
    void CheckContent();
    void Send();

    Database &db_;
    const QString remark_;
    QStackedLayout *pages_;
    QPlainTextEdit *numbers_, *result_;
    SmsTextBox *text_;
};

void ShowGroupSms();
