#pragma once

#include "rules/office/reminders.h"
#include "ui/forms/edit_dialog.h"

// Adds or changes a reminder. Each kind shows the fields that it needs.
class TFremind_add : public EditDialog {
public:
    TFremind_add(Reminders &reminders, const Row *row);

private:
    void AddTimeFields(const ReminderTime &when);
    void ShowKind();
    ReminderTime When() const;

    ChoiceEdit *kind_, *month_, *day_;
    DateEdit *date_;
    TimeEdit *time_;
    std::vector<TickEdit *> weekdays_;
    NumberEdit *hours_, *minutes_;
};
