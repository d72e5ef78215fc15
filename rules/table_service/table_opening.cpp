#include "rules/table_service/table_opening.h"

#include "rules/bookings/bookings.h"

OpenBill NewBill(const QString &table, const QString &displayName, const Registration &guests)
{
    return {.bkkd_ctbh = table,
            .bkkd_bkrs = guests.guests,
            .bkkd_fwy = guests.waiters,
            .bkkd_bz = guests.note.trimmed(),
            .bkkd_zctmc = displayName.trimmed(),
            .bkkd_yxygbh = guests.manager};
}

OpenBill OpenTable(tdm &dm, FollowUp &after, const OpenBill &guests, const QString &booking,
                   const std::function<void(Transaction &, OpenBill &)> &onNumbered)
{
    Transaction change(dm.db);
    OpenBill bill = OpenBills(dm.db).Insert(change, guests, dm.login);
    if (onNumbered) onNumbered(change, bill);
    const bool joinsOthers = bill.IsLinked() && bill.bkkd_zdbh != bill.bkkd_bh;
    if (!booking.isEmpty()) {
        bill.bkkd_yjje = Bookings(dm.db).TakeUp(change, booking,
                                                joinsOthers ? Bookings::FurtherTable : Bookings::FirstTable);
        OpenBills::TakePrepayment(change, bill.bkkd_bh, bill.bkkd_yjje); // the reception hands it over with the guests
        change.ExecuteLater("update c_bkkd set bkkd_ydbh = $2, bkkd_ydyj = bkkd_yjje where bkkd_bh = $1", bill.bkkd_bh,
                            booking);
    }
    const AddedItems items = SystemItems(dm.login, dm.printer).AddAtOpening(change, bill, booking);
    change.Commit();
    after.Add(items);
    return bill;
}
