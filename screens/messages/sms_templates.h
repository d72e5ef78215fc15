#pragma once

#include "rules/messages/sms_settings.h"
#include "screens/messages/sms_text_box.h"
#include "ui/forms/shown_fields.h"
#include "ui/forms/tfbaseform.h"

// Edits the text of an automatic message. Saving stores it and switches that message on.
class SmsTemplateDialog : public TFbaseform {
protected:
    SmsTemplateDialog(Database &db, AutomaticSms kind, const QString &title, const QStringList &placeholders);
    void AddChoice(const QString &before, QWidget *field, const QString &behind, std::function<int()> value);

    const SmsTemplate stored_;

private:
    QVBoxLayout *page_;
    std::function<int()> choice_ = [] { return 0; };
    ShownFields shown_; // before anybody typed
};

class TF_SMS_srtx : public SmsTemplateDialog { // birthday
public:
    explicit TF_SMS_srtx(Database &db);
};

class TF_SMS_Hycz : public SmsTemplateDialog { // top-up
public:
    explicit TF_SMS_Hycz(Database &db);
};

class TF_SMS_Hyxf : public SmsTemplateDialog { // spending
public:
    explicit TF_SMS_Hyxf(Database &db);
};

bool EditSmsTemplate(Database &db, AutomaticSms kind); // whether it was saved
