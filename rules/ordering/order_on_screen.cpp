/*
 * Reads a bill into a PendingOrder for the screen, and gives back stock reservations when the
 * screen opens or closes. OpenOrder releases and reads in one transaction, so both take effect
 * together.
 */
#include "rules/ordering/order_on_screen.h"

#include "rules/ordering/stock_reservations.h"

PendingOrder ReadOrder(Sql &sql, const QString &bill, int lastPosition)
{
    PendingOrder order{.bill = bill, .lastPosition = lastPosition};
    // The left joins keep the bill when its table, area or menu is missing; those names then stay
    // empty.
    if (const auto place = sql.First(
            "select bkkd_ctbh, bkkd_zctmc, ctqy_mc, ctlx_cdbh, cd_mc from c_bkkd left "
            "join c_ctxx on ctxx_bh = bkkd_ctbh left join c_ctqy on ctqy_bh = ctxx_ctqybh left "
            "join c_ctlx on ctlx_bh = ctxx_ctlxbh left join c_cd on cd_bh = ctlx_cdbh where bkkd_bh = $1",
            bill)) {
        order.menu = place->Trimmed("ctlx_cdbh");
        order.menuName = place->Trimmed("cd_mc");
        order.table = place->Trimmed("bkkd_ctbh");
        order.tableName = place->Trimmed("bkkd_zctmc");
        order.areaName = place->Trimmed("ctqy_mc");
    }
    for (const Row &row :
         sql.Query("select c_bkkdmx.*, cpxl_mc, cpxx_txm from c_bkkdmx left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh "
                   "left join c_cpxx on cpxx_bh = bkkdmx_cpbh where bkkdmx_bh = $1 order by c_bkkdmx.id",
                   bill))
        order.Append(OrderLine::From(row));
    for (const Row &row : sql.Query("select * from c_bkkdtc where bkkdtc_bh = $1 order by id", bill))
        order.parts.push_back(SetMenuPart::From(row));
    // Must follow the last Append. Saving measures changes against this copy, and a saved line
    // missing from it would count as newly sold.
    order.loaded = order.lines;
    return order;
}

PendingOrder OpenOrder(tdm &dm, const QString &bill)
{
    Transaction change(dm.db);
    StockReservations reservations(change, dm.login);
    reservations.Release(bill);
    reservations.ReleaseOfAbsent();
    PendingOrder order = ReadOrder(change, bill);
    change.Commit();
    return order;
}

void CloseOrder(tdm &dm)
{
    try {
        Transaction change(dm.db, Transaction::EndOfWork);
        StockReservations(change, dm.login).ReleaseAll();
        change.Commit();
    } catch (const Error &error) {
        // The error is shown and goes no further, so a failed release doesn't keep the screen from
        // closing.
        dm.prompts.Say(error.Text());
    }
}
