#pragma once

#include "core/tdm.h"

// c_jcsd: the meal periods of a day. One ends where the next begins.
struct MealPeriod {
    QString jcsd_bh;   // code; empty while it is new
    QString jcsd_mc;   // name
    QString jcsd_kssj; // start, "HH:mm"

    static MealPeriod From(const Row &row) { return {row.Text("jcsd_bh"), row.Text("jcsd_mc"), row.Text("jcsd_kssj")}; }
};

// A meal period on its day. Start and end are "yyyy-mm-dd HH:MM:SS".
struct DiningSlot {
    QString code = "-", name = "默认时段", start, end;
};

// The period of this moment, from the periods by their start.
DiningSlot DiningSlotAt(const QDateTime &now, const std::vector<MealPeriod> &periods);

// Puts the present period into the login state.
void GetDiningSlot(Database &db, LoginState &login);

// Bookings name their period. Those to come, and those that can be restored, follow when it gets another name.
void RenameInBookings(Transaction &change, const QString &code, const QString &name);

class MealPeriods {
public:
    explicit MealPeriods(Database &db) : db_(db) {}

    Rows List() const;
    Rows ByCode(bool ofAllPrograms) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const; // in other programs' periods too
    QString Save(const MealPeriod &period);                                 // its code
    void MustBeUnused(const QString &code) const;                           // by discount plans and special prices
    void Remove(const QString &code);

private:
    Database &db_;
};
