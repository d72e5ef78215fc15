#pragma once

#include "ui/forms/entry_fields.h"

// The last day of something. It is empty until somebody types or chooses one: a day that is only proposed would be
// taken for the end that was meant.
class EndDayEdit : public DateEdit {
public:
    explicit EndDayEdit(const QString &value);
    QString Value() const { return IsEmpty() ? QString() : DateEdit::Value(); }

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    bool IsEmpty() const { return !specialValueText().isEmpty(); }
    void Begin();
};
