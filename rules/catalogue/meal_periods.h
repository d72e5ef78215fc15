#pragma once

#include "core/clock.h"
#include "core/seen_row.h"
#include "core/tdm.h"

// c_jcsd: the meal periods of a day. One ends where the next begins.
struct MealPeriod {
    SeenRow row; // new without an id
    QString name;
    QString start; // "HH:mm"

    static MealPeriod From(const Row &row)
    {
        return {SeenRow::From(row, "jcsd_bh"), row.Text("jcsd_mc"), row.Text("jcsd_kssj")};
    }
};

// A meal period on its day. Start and end are "yyyy-mm-dd HH:MM:SS".
struct DiningSlot {
    QString code = "-", name = "默认时段", start, end;
};

// The period of this moment, from the periods by their start.
DiningSlot DiningSlotAt(const QDateTime &now, const std::vector<MealPeriod> &periods);

// A restaurant's day goes on past midnight, until the first meal period after 4 in the morning begins; without one,
// until 4. Gives the date on which the present day began.
QDate BusinessDay(Sql &sql, const QDateTime &now = Now());

// Puts the present period into the login state.
void GetDiningSlot(const Rows &periods, LoginState &login); // rows of MealPeriods::question

class MealPeriods {
public:
    explicit MealPeriods(Database &db) : db_(db) {}
    static const QString question; // the periods of this program, by their start

    Rows List() const;
    Rows ByCode(bool ofAllPrograms) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const; // in other programs' periods too
    // Gives its code. Open bookings belong to the meal of their arrival, also when its name or hours change. Refuses
    // what would give one table to two parties.
    QString Save(const MealPeriod &period, const MealPeriod &before = {}, const QString &remarkEnd = "。");
    void MustBeUnused(const QString &code) const; // by discount plans, special prices and open bookings
    void Remove(const SeenRow &period);

private:
    Database &db_;
};
