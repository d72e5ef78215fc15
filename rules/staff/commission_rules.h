#pragma once

#include "core/seen_row.h"

// c_ygtc: what one type of employee earns under a plan.
struct CommissionRule {
    enum Way { ByAmount, ByCount };

    qint64 id = 0;          // 0 while it is new
    bool isForBills = true; // for whole bills; else for one dish
    SeenRow employeeType;
    QString employeeTypeName;
    Way way = ByAmount;
    Money shareOrAmount; // 0 to 1, or the amount for each time
    SeenRow dish;
    QString dishName;
    QString clockMode; // it can't be chosen here

    static CommissionRule From(const Row &row);
    static CommissionRule New(bool forBills);
    Row AsRow() const;
    bool IsTwinOf(const CommissionRule &other) const; // both pay the same people for the same
};

// The rules of one plan. Those of a new one are held here until it is saved; else each is stored at once.
class CommissionRules {
public:
    explicit CommissionRules(Database &db, qint64 plan = 0) : db_(db), plan_(plan) {}

    Rows List(bool forBills) const;
    bool HasTwin(const CommissionRule &rule) const;                         // another one
    QString Save(const CommissionRule &rule, const CommissionRule &before); // its id
    void Remove(const SeenRow &rule);

    void StoreHeld(Transaction &change, const QString &plan) const;
    static void RemoveAll(Transaction &change, const QString &plan);

private:
    Database &db_;
    const qint64 plan_;
    std::vector<CommissionRule> held_;
    qint64 lastHeld_ = 0; // counts down: stored rules have ids above 0
};

// Gives the plan's name, which another station may have changed. Throws when it is gone, and keeps it until the commit.
QString HoldCommissionPlan(Transaction &change, qint64 plan);
