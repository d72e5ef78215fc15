#pragma once

#include "rules/table_service/front_screens.h"
#include "ui/forms/choice_dialog.h"
#include "ui/forms/money_edit.h"

class EmployeeEdit;
class MemoEdit;
class QCheckBox;
class QGridLayout;

// Registers the guests of one table: how many they are and who looks after them.
class tfopentable_one : public ChoiceDialog {
public:
    explicit tfopentable_one(const RegistrationTask &task);

    RegistrationEnd Run();

private:
    void MakeFields(QGridLayout *rows);
    Registration Entered() const;
    void Save();

    const RegistrationTask &task_;
    const Rows employees_;
    QuantityEdit *guests_;
    EmployeeEdit *waiters_, *manager_;
    MemoEdit *note_;
    QCheckBox *orderNext_ = nullptr; // only where ordering can follow
    RegistrationEnd end_ = RegistrationEnd::Cancelled;
};
