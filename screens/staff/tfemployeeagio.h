#pragma once

#include "rules/staff/commission_plans.h"
#include "ui/forms/edit_dialog.h"
#include "ui/lists/list_page.h"

// The rules of a plan for whole bills or for dishes, as a list without its rows.
ListPage::Description CommissionRuleList(bool forBills);

// One commission plan. Its rules are stored as they are made; those of a new plan with the plan.
class tfemployeeAgio : public EditDialog {
public:
    tfemployeeAgio(Database &db, const Row *row); // no row: a new one

private:
    ListPage *AddRules(QBoxLayout *lists, bool forBills);

    Database &db_;
    CommissionPlans plans_;
    CommissionRules rules_;
};
