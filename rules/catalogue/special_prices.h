#pragma once

#include "core/database.h"
#include "core/login_state.h"
#include "core/quantities.h"

// How many portions of a dish may be sold at its special price; 0 = any number.
struct SaleLimits {
    Money perDay, perTable;
    Money price = {}; // the special one; who pays more has no limit
};

// c_tjcp: dishes that have another price, or limits, on some days or in some meal periods.
class SpecialPrices {
public:
    // The weekdays are stored as digits: 7 Sunday, 1 Monday … 6 Saturday.
    static bool AppliesOn(const QString &weekdays, const QDate &day)
    {
        return weekdays.contains(QString::number(day.dayOfWeek()));
    }

    // The limits that hold in the present meal period, and what of the answer holds on this day. Dishes without any are
    // left out.
    static Sql::Statement LimitsNow(const LoginState &login, const QString &menu, const QStringList &dishes);
    static std::map<QString, SaleLimits, CodeOrder> LimitsOn(const QDate &day, const Rows &answer);
};
