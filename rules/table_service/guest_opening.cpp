/*
 * Opens a single table, through a registration form or directly. The form's callback checks the
 * entries and opens the bill, and what follows the form relies on that bill. The table's lock is
 * held until then and passed on if ordering comes next, or dropped early when the guests turn out
 * to be a party.
 */
#include "rules/table_service/guest_opening.h"

#include "rules/bookings/bookings.h"
#include "rules/front_rights.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/table_service/table_opening.h"
#include "rules/tables/tables.h"

namespace {

std::optional<Row> Booked(Database &db, const QString &booking)
{
    if (booking.isEmpty()) return {};
    for (const Row &table : Bookings(db).Together(booking))
        if (table.Trimmed("ydxx_id") == booking) return table;
    // A booking that was given must still be there; only an empty id means guests without one.
    throw Error(Bookings::IsOver);
}

Registration Preset(const std::optional<Row> &booked)
{
    if (!booked) return {};
    return {
        .guests = booked->Int("guests"), .manager = booked->Trimmed("manager"), .note = booked->Trimmed("ydxx_bzxx")};
}

} // namespace

bool GuestOpening::OpenTableGuest(TableLock lock, const QString &table, const QString &booking)
{
    FollowUp after(dm_);
    OpenBill bill;
    bool orderNext = false;
    const auto booked = Booked(dm_.db, booking);
    // Only a booking with a ydxx_zh is passed on as a party; otherwise JoinParty gets an empty
    // text.
    const QString party = booked && !booked->Text("ydxx_zh").isEmpty() ? booking : QString();
    const auto accept = [&](const Registration &guests) {
        CheckRegistration(dm_, guests);
        bill = OpenTable(dm_, after, NewBill(table, lock.Name(), guests), booking,
                         [&](Transaction &change, OpenBill &opened) { JoinParty(change, dm_.db, party, opened); });
        orderNext = guests.orderNext;
    };
    const Money deposit = booked ? booked->Amount("ydxx_ydyj") : Money{};
    const auto occasion = booking.isEmpty() ? RegistrationTask::NewGuests : RegistrationTask::BookedGuests;
    if (screens_.registration({occasion, table, lock.Name(), Preset(booked), bool(screens_.ordering), accept,
                               deposit}) == RegistrationEnd::AsParty) {
        // The party picks its tables itself, perhaps this one too.
        {
            // The lock ends with this block, before the party form opens; kept longer, this table
            // would still be held while the party picks.
            const TableLock dropped = std::move(lock);
        }
        RequireRight(FrontRight::openForParty);
        return GroupOpening(dm_, screens_).OpenTableGroup();
    }
    // The bill is filled only when OpenTable has returned, so an empty number means that nothing
    // was opened.
    if (bill.number.isEmpty()) return false;

    const QString name = lock.Name().trimmed(); // by which all later rows call it
    after.Log("宾客开台", "餐台：" + table + ",宾客人数：" + QString::number(bill.guests) + ",开台单号：" +
                              bill.number + (name == table ? QString() : "，餐台名称：" + name));
    if (booked) after.Log("预订开台", "客户名称：" + booked->Trimmed("ydxx_khmc") + "预订餐台：" + name);
    // Log rows and messages are dealt with before the ordering screen takes over.
    after.Run();
    if (orderNext) OrderNext(dm_, screens_, std::move(lock), bill, {table});
    return true;
}

// Asks for no registration: the bill starts from an empty one, and ordering follows at once.
void GuestOpening::OpenTableDirect(TableLock lock, const QString &table)
{
    FollowUp after(dm_);
    const OpenBill bill = OpenTable(dm_, after, NewBill(table, lock.Name(), {}));
    after.Run();
    OrderThenSettle(dm_, screens_, std::move(lock), bill, {table});
}
