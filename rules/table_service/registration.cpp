/*
 * Checks a registration and reports the first gap by throwing Incomplete, guests before waiters,
 * with the field to fill in as its Missing value.
 */
#include "rules/table_service/registration.h"

#include "core/station_settings.h"
#include "core/tdm.h"

void CheckRegistration(tdm &dm, const Registration &guests)
{
    if (guests.guests <= 0) throw Incomplete(Missing::Guests, "宾客人数必须大于零！");
    CheckWaiters(dm, guests.waiters);
}

void CheckWaiters(tdm &dm, const QString &waiters)
{
    if (waiters.isEmpty() && PrinterIni::waiterIsRequired.In(dm.printer))
        throw Incomplete(Missing::Waiters, "系统设置中要求：在开台时必须选择服务员工。<br>请先选择服务员工！");
}
