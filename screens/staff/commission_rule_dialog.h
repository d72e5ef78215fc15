#pragma once

#include "rules/staff/commission_rules.h"
#include "rules/staff/employee_groups.h"
#include "ui/forms/edit_dialog.h"

// One rule of a commission plan: who earns how much.
class CommissionRuleDialog : public EditDialog {
protected:
    CommissionRuleDialog(Database &db, CommissionRules &rules, const QString &title, const QString &group,
                         const CommissionRule &rule);

    void AddFields(); // with the first check
    void AddValueCheck();
    virtual CommissionRule Rule() const; // as it is typed

    CommissionRules &rules;
    ChoiceEdit *type = nullptr;

private:
    void FollowWay();

    EmployeeGroups types_;
    const CommissionRule old_;
    ChoiceEdit *way_ = nullptr;
    MoneyEdit *value_ = nullptr;
    ShownText *note_ = nullptr;
};

// For whole bills.
class tfemployeeagio_zd : public CommissionRuleDialog {
public:
    tfemployeeagio_zd(Database &db, CommissionRules &rules, const CommissionRule &rule);
};

// For one dish.
class tfemployeeagio_cp : public CommissionRuleDialog {
public:
    tfemployeeagio_cp(Database &db, CommissionRules &rules, const CommissionRule &rule);

private:
    CommissionRule Rule() const override;

    PickEdit *dish_;
};
