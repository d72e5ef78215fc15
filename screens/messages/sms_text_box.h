#pragma once

#include "ui/forms/entry_fields.h"

#include <QGroupBox>

// The text of a message, and how many characters are left of one SMS. A longer text isn't refused.
class SmsTextBox : public QGroupBox {
public:
    explicit SmsTextBox(const QString &text = {});

    // False when the operator had to be told.
    bool MustBeFilled(const QString &complaint = "短信内容不能为空,请重新输入！");
    void Select(const QString &words);

    MemoEdit *const Memo1;
};
