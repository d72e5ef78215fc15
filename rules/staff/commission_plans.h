#pragma once

#include "core/database.h"

// c_ygtc: what one type of employee earns under a plan. A plan is the rules that share its name.
struct CommissionRule {
    enum Way { ByAmount, ByCount };

    qint64 id = 0;          // 0 while it is new
    QString ygtc_famc;      // plan; while that is new, the code of the operator who builds it
    bool ygtc_zd_cp = true; // for whole bills; else for one dish
    QString ygtc_yglxbh;    // employee type
    Way ygtc_tcfs = ByAmount;
    Money ygtc_tcjebl; // the share, 0 to 1, or the amount for each time
    QString ygtc_cpbh; // the dish
    QString ygtc_szfs; // its clock mode, which can't be chosen here

    static CommissionRule From(const Row &row);
    static CommissionRule New(const QString &plan, bool forBills);
};

// What stands on every rule of a plan.
struct CommissionPlan {
    QString ygtc_famc;    // name
    QString ygtc_bz;      // note
    bool ygtc_mr = false; // the default plan
};

class CommissionPlans {
public:
    explicit CommissionPlans(Database &db) : db_(db) {}

    Rows List() const;                                    // ygtc_famc, ygtc_mr, bz
    Rows Rules(const QString &plan, bool forBills) const; // with yglx_mc and cpxx_mc

    bool IsNameTaken(const QString &name,
                     const QString &exceptPlan) const; // an operator's code is: it names his unsaved plan
    QString Save(const QString &plan, const CommissionPlan &changed); // its new name
    void Remove(const QString &plan);

    bool HasTwin(const CommissionRule &rule) const; // another rule of the plan for the same type and dish
    QString SaveRule(const CommissionRule &rule);   // its id
    void RemoveRule(qint64 id);

private:
    Database &db_;
};
