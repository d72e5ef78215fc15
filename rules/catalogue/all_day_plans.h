#pragma once

#include "core/seen_row.h"

// c_jsqt: when a room that is let by the day costs another one. Times of day are "HH:mm".
struct AllDayPlan {
    SeenRow row;             // new without an id
    QString jsqt_mc;         // name
    QString jsqt_sj1;        // who arrives after it begins a new day
    QString jsqt_sj2;        // who leaves after it pays half a day more
    QString jsqt_sj3;        // who leaves after it pays a whole day more
    Money jsqt_kxsj;         // minutes of grace
    bool jsqt_btayt = false; // part of a day counts as a day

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
