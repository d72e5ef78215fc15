/*
 * Asks for the guests, waiters, manager and note of one table and passes them to the task's accept
 * function. Save calls it while the dialog is still open, so a refusal leaves the entries in place
 * for correction. end_ starts as Cancelled and changes only on success or with the party button;
 * Run returns it however the dialog was closed.
 */
#include "frontdesk/tables/tfopentable_one.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/staff/employee_edit.h"
#include "screens/table_service/registration_parts.h"
#include "ui/forms/entry_fields.h"

#include <QCheckBox>
#include <QGridLayout>

// The task is kept by reference and must live until Run has returned.
tfopentable_one::tfopentable_one(const RegistrationTask &task)
    : ChoiceDialog(RegistrationTitle(task)), task_(task), employees_(Employees(DM().db).ServingGuests())
{
    Page().addWidget(MakeTableFacts(task));

    auto *rows = new QGridLayout;
    rows->setHorizontalSpacing(8); // as above
    rows->setColumnMinimumWidth(1, 340);
    rows->setVerticalSpacing(10);
    MakeFields(rows);
    Page().addLayout(rows);

    if (task.offersOrdering) Page().addWidget(orderNext_ = MakeOrderNextTick());
    if (task.occasion == RegistrationTask::NewGuests)
        AddButton(&Bar(), "团体开台", [this] {
            // Leaves without calling task_.accept, so what was entered here is not registered.
            end_ = RegistrationEnd::AsParty;
            accept();
        });
    AddLastButtons([this] { Save(); });
}

void tfopentable_one::MakeFields(QGridLayout *rows)
{
    const Registration &preset = task_.preset;
    guests_ = new QuantityEdit(Quantity::Whole(preset.guests), 0);
    guests_->AllowNegative(); // the rule refuses it in its own words
    guests_->setMaxLength(5);
    waiters_ = new EmployeeEdit("选择服务员工", EmployeePicker::Several, employees_, preset.waiters);
    manager_ = new EmployeeEdit("选择营销经理", EmployeePicker::One, employees_, preset.manager);
    note_ = new MemoEdit(preset.note);
    AddRow(rows, "宾客人数：", guests_);
    // The button's action needs its own copy of the pointer, as the loop variable is gone when it
    // is clicked.
    for (const auto &[caption, field] : {std::pair{"服务员工：", waiters_}, {"营销经理：", manager_}})
        AddButton(AddRow(rows, caption, field), "…", [field = field] { field->Pick(); })->setFocusPolicy(Qt::NoFocus);
    AddRow(rows, "开台备注：", note_);
    for (QWidget *field : std::initializer_list<QWidget *>{guests_, waiters_, manager_}) WalkWithKeys(field);
}

RegistrationEnd tfopentable_one::Run()
{
    guests_->setFocus(Qt::TabFocusReason); // selected: the first digit replaces it
    exec();
    return end_;
}

Registration tfopentable_one::Entered() const
{
    return {.guests = guests_->Value().Rounded(0).Shortest().toInt(), // 2.5 are 2, 3.5 are 4
            .waiters = waiters_->Value(),
            .manager = manager_->Value(),
            .note = note_->Value(),
            .orderNext = orderNext_ && orderNext_->isChecked()};
}

void tfopentable_one::Save()
{
    try {
        // May throw, so end_ is set only afterwards. Missing waiters send the focus to their
        // field, anything else missing to the guests; the error then goes on to the caller.
        task_.accept(Entered());
    } catch (const Incomplete &error) {
        (error.what == Missing::Waiters ? static_cast<QWidget *>(waiters_) : guests_)->setFocus();
        guests_->selectAll();
        throw;
    }
    end_ = RegistrationEnd::Accepted;
    accept();
}
