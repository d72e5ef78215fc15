#include "rules/table_service/booked_opening.h"

#include "core/system_log.h"
#include "rules/bookings/bookings.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/tables/tables.h"

void BookedOpening::Open(const QString &booking)
{
    const Rows booked = Bookings(dm_.db).Together(booking);
    if (booked.empty()) return dm_.prompts.Say(Bookings::IsOver);

    bool accepted = false;
    std::optional<Row> only;
    Rows tables;
    screens_.booking({booked, booking, [&](const std::optional<Row> &chosen) {
                          if (Bookings(dm_.db).Together(booking).empty()) {
                              dm_.prompts.Say(Bookings::IsOver);
                              return true; // the form has nothing to offer any more
                          }
                          only = chosen;
                          if (!chosen) tables = TablesToOpen(booked);
                          accepted = chosen ? Tables(dm_).IsUsable(chosen->Text("ctxx_bh")) : !tables.empty();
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

Rows BookedOpening::TablesToOpen(const Rows &booked) const
{
    const Tables all(dm_);
    Rows tables;
    for (const Row &table : booked) {
        if (!all.IsTableFree(table.Text("ctxx_mc"))) continue;
        if (!all.IsUsable(table.Text("ctxx_bh"))) return {};
        tables.push_back(table);
    }
    return tables;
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
