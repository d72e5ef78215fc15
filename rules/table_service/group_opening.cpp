/*
 * Opens one bill per table for a party and links the bills into a group. NewParty supplies the
 * rule for picking a table, the form fills in the tables, and on OK its callback runs Check over
 * all of them before Open takes them one by one. Without a host the later tables follow the first
 * bill that opened; with one, all of them join the host. Log rows and refusals gather in a
 * FollowUp until the loop is through.
 */
#include "rules/table_service/group_opening.h"

#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/bookings/bookings.h"
#include "rules/front_rights.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/table_service/table_opening.h"
#include "rules/tables/bill_groups.h"

#include <QDateTime>

#include <algorithm>

namespace {

void AddBooking(PartyTable &table, const Row &booking)
{
    table.guests = booking.Int("guests");
    table.manager = booking.Trimmed("manager");
    table.booking = booking.Trimmed("ydxx_id");
    table.note = booking.Trimmed("ydxx_bzxx");
    table.customer = booking.Trimmed("ydxx_khmc");
}

} // namespace

// Others may be on their way to one of the tables, or the guests themselves have booked it.
Party GroupOpening::NewParty(const QString &host) const
{
    Party party;
    // The host is captured by value because the callback outlives this call; it also uses this
    // object, which must outlive the party.
    party.mayPick = [this, host](PartyTable &table) {
        const Bookings bookings(dm_.db);
        for (const Row &booking : bookings.Near(table.code)) {
            // Without a host no booking counts as the guests' own, so each one near needs a yes.
            // With a host, their own booking ends the search, and the table takes over its guest
            // count, manager and note.
            if (const auto own = host.isEmpty() ? std::nullopt : bookings.OfGuests(booking.Text("ydxx_id"), host)) {
                AddBooking(table, *own);
                return true;
            }
            if (!dm_.prompts.Confirm(Bookings::WhoIsExpected(table.name, booking) + "确定要给其他客人使用吗？"))
                return false;
        }
        return true;
    };
    return party;
}

void GroupOpening::Check(const Party &party) const
{
    if (party.tables.empty()) throw Error("请选择宾客将要使用的餐台！");
    for (const PartyTable &table : party.tables) CheckWaiters(dm_, table.waiters);
    for (const PartyTable &table : party.tables) OpenBills::MustBeFree(dm_.db, table.name);
}

// Each table is opened for itself: where one fails, the others are open all the same. The first one that opens leads
// the group.
std::vector<OpenBill> GroupOpening::Open(const Party &party, const QString &host) const
{
    FollowUp after(dm_);
    std::vector<OpenBill> opened;
    const BillGroups groups(dm_.db);
    // Read once, so that all bills of the party carry the same opening time.
    const QString now = MinuteText();
    for (const PartyTable &table : party.tables) {
        // For tables A, B and C without a host, A has no leader, and B and C follow A's bill; if A
        // fails, B takes its place.
        const QString leader = host.isEmpty() && !opened.empty() ? opened.front().number : host;
        OpenBill guests = NewBill(
            table.code, table.name,
            {.guests = table.guests, .waiters = table.waiters, .manager = table.manager, .note = table.note});
        guests.openedAt = now;
        try {
            opened.push_back(OpenTable(dm_, after, guests, table.booking, [&](Transaction &change, OpenBill &bill) {
                if (!leader.isEmpty()) groups.AddMember(change, leader, bill);
                else if (!JoinParty(change, dm_.db, table.booking, bill)) groups.Begin(change, bill);
            }));
            // Tables added to a host are logged here, each with its own booking; a party that
            // comes with a booking is logged once, in OpenTableGroup.
            if (!host.isEmpty() && !table.booking.isEmpty())
                after.Log("预订开台", "客户名称：" + table.customer + "预订餐台：" + table.name);
        } catch (const Error &error) {
            if (!dm_.db.IsConnected()) throw; // the others would fail too
            after.Tell(error.Text());
        }
    }
    // This reaches the form's callback, with the refusals of all tables in one text.
    if (opened.empty()) throw Error(after.Problems());
    after.Log("团体开单", "主单编号：" + opened.front().master + "，共" + QString::number(opened.size()) + "个餐台");
    after.Run();
    return opened;
}

bool GroupOpening::OpenTableGroup(const Rows &booking)
{
    Party party = NewParty();
    for (const Row &row : booking) {
        party.tables.push_back({.code = row.Trimmed("ydxx_ctbh"), .name = row.Trimmed("place")});
        AddBooking(party.tables.back(), row);
    }

    std::vector<OpenBill> opened;
    bool order = false;
    const auto accept = [&](bool orderNext) {
        Check(party);
        opened = Open(party);
        order = orderNext;
    };
    screens_.party({booking.empty() ? PartyTask::NewParty : PartyTask::BookedParty, party, booking,
                    bool(screens_.ordering), accept});
    // Open never returns an empty list, so the form was left without an accepted party.
    if (opened.empty()) return false;

    if (!booking.empty())
        WriteSystemLog("预订开台",
                       "客户名称：" + booking.front().Trimmed("ydxx_khmc") +
                           "，团体开台，共:" + QString::number(booking.size()) + "个餐台",
                       frontDeskLogModule);
    QStringList tables;
    for (const OpenBill &bill : opened) tables << bill.table;
    if (order) OrderNext(dm_, screens_, party.KeepOnly(opened.front().tableName), opened.front(), tables);
    return true;
}

void GroupOpening::AddLinkedTable(const QString &bill)
{
    RequireRight(FrontRight::addLinkedTable);
    Party party = NewParty(bill);
    screens_.party({PartyTask::MoreTables, party, {}, false, [&](bool) {
                        Check(party);
                        Open(party, bill);
                    }});
}
