#include "rules/table_service/registration.h"

#include "core/station_settings.h"
#include "core/tdm.h"

Missing CheckRegistration(tdm &dm, const Registration &guests)
{
    if (guests.guests <= 0) {
        dm.prompts.Say("宾客人数必须大于零！");
        return Missing::Guests;
    }
    return WaiterIsMissing(dm, guests.waiters) ? Missing::Waiters : Missing::Nothing;
}

bool WaiterIsMissing(tdm &dm, const QString &waiters)
{
    if (!waiters.isEmpty() || !PrinterIni::waiterIsRequired.In(dm.printer)) return false;
    dm.prompts.Say("系统设置中要求：在开台时必须选择服务员工。<br>请先选择服务员工！");
    return true;
}
