#pragma once

#include "core/seen_row.h"

// c_jszd: what a dish costs that is charged by the hour. Times are minutes.
struct HourPlan {
    SeenRow row;              // new without an id
    QString jszd_mc;          // name
    Money jszd_fdje;          // cap; 0 = none
    Money jszd_sj1, jszd_je1; // first step and its price
    Money jszd_sj2, jszd_je2; // second step
    Money jszd_sj3, jszd_je3; // each further period
    Money jszd_dwsj;          // billing unit
    int jszd_bzyxs = 0;       // part of an hour: 0 counts as 60 minutes, 1 as one unit
    bool jszd_sfzdxh = false; // begins anew
    Money jszd_xhsj;          // after so long,
    Money jszd_xhfdje;        // and costs at most so much each time
    bool jszd_sfzdzh = false; // turns into a whole day
    Money jszd_sj4;           // after so long,
    QString jszd_sj5;         // or from this time of day on, "HH:mm"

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
