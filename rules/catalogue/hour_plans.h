#pragma once

#include "core/seen_row.h"

// c_jszd: what a dish costs that is charged by the hour. Times are minutes.
struct HourPlan {
    SeenRow row; // new without an id
    QString name;
    Money cap; // 0 = none
    Quantity firstMinutes;
    Money firstPrice;
    Quantity secondMinutes;
    Money secondPrice;
    Quantity furtherMinutes;
    Money furtherPrice;
    Quantity unitMinutes;
    int partOfAnHour = 0; // 0 counts as 60 minutes, 1 as one unit
    bool startsAnew = false;
    Quantity startsAnewAfter;
    Money capOfEachRound; // 0 = none
    bool becomesWholeDay = false;
    Quantity wholeDayAfter;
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
