#include "rules/table_service/booked_opening.h"

#include "core/system_log.h"
#include "rules/bookings/bookings.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/tables/tables.h"

#include <algorithm>

void BookedOpening::Open(const QString &booking)
{
    const Rows tables = Bookings(dm_.db).Together(booking);
    if (tables.empty()) return dm_.prompts.Say(Bookings::IsOver);

    bool accepted = false;
    std::optional<Row> only;
    screens_.booking({tables, [&](const std::optional<Row> &chosen) {
                          if (Bookings(dm_.db).Together(booking).empty()) {
                              dm_.prompts.Say(Bookings::IsOver);
                              return true; // the form has nothing to offer any more
                          }
                          only = chosen;
                          accepted = chosen ? Tables(dm_).IsUsable(chosen->Text("ctxx_bh")) : MayOpen(tables);
                          return accepted;
                      }});
    if (!accepted) return;
    if (only || tables.size() == 1) return OpenOne(only ? *only : tables.front(), !only);
    if (GroupOpening(dm_, screens_).OpenTableGroup(tables))
        WriteSystemLog("预订开台",
                       "客户名称：" + tables.front().Trimmed("ydxx_khmc") +
                           "，团体开台，共:" + QString::number(tables.size()) + "个餐台",
                       frontDeskLogModule);
}

bool BookedOpening::MayOpen(const Rows &tables) const
{
    const Tables all(dm_);
    return std::all_of(tables.begin(), tables.end(), [&](const Row &table) {
        return all.IsTableFree(table.Text("ctxx_mc")) && all.IsUsable(table.Text("ctxx_bh"));
    });
}

void BookedOpening::OpenOne(const Row &table, bool areBooked)
{
    const QString name = table.Trimmed("ctxx_mc"), booking = areBooked ? table.Trimmed("ydxx_id") : QString();
    auto lock = TableLock::Take(name);
    if (!lock || !GuestOpening(dm_, screens_).OpenTableGuest(std::move(*lock), table.Trimmed("ctxx_bh"), booking))
        return;
    if (areBooked)
        WriteSystemLog("预订开台", "客户名称：" + table.Trimmed("ydxx_khmc") + "预订餐台：" + name, frontDeskLogModule);
}
