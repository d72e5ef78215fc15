/*
 * Turns a registration into a bill and opens a table with it. OpenTable numbers the bill through
 * OpenBills, lets the caller add to it, takes over the booking's deposit and adds the automatic
 * items, all in one transaction; what is left to do afterwards goes to the FollowUp once that is
 * committed.
 */
#include "rules/table_service/table_opening.h"

#include "rules/bookings/bookings.h"
#include "rules/tables/bill_groups.h"

OpenBill NewBill(const QString &table, const QString &displayName, const Registration &guests)
{
    return {.table = table,
            .guests = guests.guests,
            .waiters = guests.waiters,
            .note = guests.note.trimmed(),
            .tableName = displayName.trimmed(),
            .manager = guests.manager};
}

OpenBill OpenTable(tdm &dm, FollowUp &after, const OpenBill &guests, const QString &booking,
                   const std::function<void(Transaction &, OpenBill &)> &onNumbered)
{
    Transaction change(dm.db);
    OpenBill bill = OpenBills(dm.db).Insert(change, guests, dm.login);
    // Comes after Insert because group marks and the like are written to the row by its number,
    // and before the items, which get the bill as the caller left it.
    if (onNumbered) onNumbered(change, bill);
    if (!booking.isEmpty()) {
        bill.prepaid = Bookings(dm.db).TakeUp(change, booking);
        OpenBills::TakePrepayment(change, bill.number, bill.prepaid); // the reception hands it over with the guests
        // Copies bkkd_yjje, so it has to follow TakePrepayment, which puts the deposit there.
        change.ExecuteLater("update c_bkkd set bkkd_ydbh = $2, bkkd_ydyj = bkkd_yjje where bkkd_bh = $1", bill.number,
                            booking);
    }
    const AddedItems items = SystemItems(dm.login, dm.printer).AddAtOpening(change, bill, booking);
    change.Commit();
    after.Add(items, bill.IsLinked() ? bill.tableName : QString());
    return bill;
}

bool JoinParty(Transaction &change, Database &db, const QString &booking, OpenBill &bill)
{
    if (booking.isEmpty()) return false;
    // Taken before the party's bill is looked up, so that its group can't change in between.
    // AddMember takes the lock again, which PostgreSQL allows within one transaction.
    BillGroups::Lock(change);
    const QString party = Bookings(db).BillOfParty(change, booking);
    if (party.isEmpty()) return false;
    BillGroups(db).AddMember(change, party, bill);
    return true;
}
