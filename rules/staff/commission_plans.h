#pragma once

#include "rules/staff/commission_rules.h"

// c_tcfa: what employees earn from the business.
struct CommissionPlan {
    qint64 id = 0; // 0 while it is new
    QString name;
    QString note;
    bool isDefault = false; // at most one is

    static CommissionPlan From(const Row &row);
};

class CommissionPlans {
public:
    explicit CommissionPlans(Database &db) : db_(db) {}

    Rows List() const;
    bool IsNameTaken(const QString &name, qint64 exceptPlan) const;
    // Gives its name. A new one gets the rules that were held for it.
    QString Save(const CommissionPlan &plan, const CommissionPlan &before, const CommissionRules &rules);
    void Remove(const SeenRow &plan);

private:
    Database &db_;
};
