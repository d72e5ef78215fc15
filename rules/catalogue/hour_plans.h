#pragma once

#include "core/seen_row.h"

// c_jszd: what a dish costs that is charged by the hour. Times are minutes.
struct HourPlan {
    SeenRow row; // new without an id
    QString name;
    Money cap; // 0 = none
    Money firstMinutes, firstPrice;
    Money secondMinutes, secondPrice;
    Money furtherMinutes, furtherPrice;
    Money unitMinutes;
    int partOfAnHour = 0; // 0 counts as 60 minutes, 1 as one unit
    bool startsAnew = false;
    Money startsAnewAfter;
    Money capOfEachRound; // 0 = none
    bool becomesWholeDay = false;
    Money wholeDayAfter;
    QString wholeDayFrom; // or from this time of day on, "HH:mm"

    static HourPlan From(const Row &row);
};

class HourPlans {
public:
    explicit HourPlans(Database &db) : db_(db) {}

    Rows List() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const HourPlan &plan, const HourPlan &before = {}); // its code
    void Remove(const SeenRow &plan);

private:
    Database &db_;
};
