#pragma once

#include "core/database.h"
#include "core/login_state.h"
#include "core/quantities.h"

// How many portions of a dish may be sold at its special price; 0 = any number.
struct SaleLimits {
    Money perDay, perTable;
};

// c_tjcp: dishes that have another price, or limits, on some days or in some meal periods.
class SpecialPrices {
public:
    SpecialPrices(Sql &sql, const LoginState &login) : sql_(sql), login_(login) {}

    // The weekdays are stored as digits: 7 Sunday, 1 Monday … 6 Saturday.
    static bool AppliesOn(const QString &weekdays, const QDate &day)
    {
        return weekdays.contains(QString::number(day.dayOfWeek()));
    }

    // The limits that hold on this day in the present meal period. Dishes without any are left out.
    std::map<QString, SaleLimits, CodeOrder> LimitsNow(const QString &menu, const QStringList &dishes,
                                                       const QDate &today) const;

private:
    Sql &sql_;
    const LoginState &login_;
};
