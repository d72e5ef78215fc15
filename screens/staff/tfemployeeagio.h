#pragma once

#include "rules/staff/commission_plans.h"
#include "ui/forms/edit_dialog.h"
#include "ui/lists/list_page.h"

// The rules of a plan for whole bills or for dishes, as a list without its rows.
ListPage::Description CommissionRuleList(bool forBills);

// One commission plan. Its rules are stored as they are made; those of a new plan go again when it is cancelled.
class tfemployeeAgio : public EditDialog {
public:
    tfemployeeAgio(Database &db, const Row *row); // no row: a new one

    std::optional<QString> Edit(); // the plan's name; nothing when there is no such plan

private:
    ListPage *AddRules(QBoxLayout *lists, bool forBills);

    Database &db_;
    CommissionPlans plans_;
    const bool isNew_;
    const QString PlanKey; // under which its rules stand
};
