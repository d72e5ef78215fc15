#pragma once

#include "core/clock.h"
#include "rules/settlement/discount_plan.h"

#include <QDate>

// A discount plan and when it may be used.
struct DiscountPlanTerms {
    DiscountPlan plan;
    SeenRow mealPeriod = {"*"};   // only in this meal period; "*" in all
    bool isLimitedInTime = false; // only from one day to another, "yyyy-MM-dd"
    QString firstDay, lastDay;
    bool isStopped = false;
    qint64 id = 0; // 0 while it is new

    static DiscountPlanTerms From(const Row &row); // without its rules
};

// c_yhfa: discount plans.
class DiscountPlans {
public:
    explicit DiscountPlans(Database &db) : db_(db) {}

    // Those that may be used in this meal period on this day, by code.
    Rows Usable(const QString &period, const QDate &day = Today()) const;
    // The special rates of these plans as DiscountRule reads them, by kind.
    Rows Rules(const QStringList &plans) const;

    Rows List() const; // all of them, with period, first and last day as the list shows them
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const DiscountPlanTerms &terms, const DiscountPlanTerms &before = {}); // its code
    void MustBeUnused(const QString &code) const; // by member types and table types
    void Remove(const SeenRow &plan);

private:
    Database &db_;
};
