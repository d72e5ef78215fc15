#pragma once

#include "rules/office/reminders.h"
#include "ui/lists/report_screen.h"

// The reminders of the house, by the day on which they were last edited.
class TFremindmanage : public ReportScreen {
public:
    explicit TFremindmanage(Database &db);

private:
    void Edit(const Row *row); // null: a new one
    void EditCurrent();
    void RemoveCurrent();
    void Remove(Rows rows, const QString &question);

    Reminders reminders_;
};

void ShowReminderManage();
