#pragma once

#include "core/seen_row.h"

// c_jsqt: when a room that is let by the day costs another one. Times of day are "HH:mm".
struct AllDayPlan {
    SeenRow row; // new without an id
    QString name;
    QString newDayAfter;   // who arrives after this time begins a new day
    QString halfDayAfter;  // who leaves after this time pays half a day more,
    QString wholeDayAfter; // or a whole day
    Quantity graceMinutes;
    bool partCountsAsDay = false;

    static AllDayPlan From(const Row &row);
};

class AllDayPlans {
public:
    explicit AllDayPlans(Database &db) : db_(db) {}

    Rows List() const; // with bz, the times in words
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const AllDayPlan &plan, const AllDayPlan &before = {}); // its code
    void Remove(const SeenRow &plan);

private:
    Database &db_;
};
