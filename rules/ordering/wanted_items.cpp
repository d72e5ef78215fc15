/*
 * Reads what the system wants on a bill, and compares it with what the bill charges already. One
 * query on the table's type serves opening, joining and leaving; the origin decides whether items
 * that come once for a table take part. Only booked dishes bring a price along, the others get
 * theirs when they are added. Nothing is written here.
 */
#include "rules/ordering/wanted_items.h"

#include "core/comma_text.h"
#include "core/quantities.h"
#include "rules/tables/table_types.h"

namespace {

std::vector<WantedItem> OfTableType(Sql &sql, const QString &table, int guests, WantedItem::Origin origin)
{
    std::vector<WantedItem> items;
    // The left join only tells whether a dish is on the menu, so one that isn't still comes,
    // marked as such. The fixed order matters to ItemsOfJoinedGuests, which pairs two results by
    // index.
    const Rows rows = sql.Query(
        "select ctlx_zdjdlx, ctlx_cdbh, zdjd_cpbh, zdjd_cpsl, cdmx_cpbh is not null as on_menu from c_ctxx "
        "join c_ctlx on ctlx_bh = ctxx_ctlxbh join c_zdjd on zdjd_ctlxbh = ctlx_bh "
        "join c_cpxx on cpxx_bh = zdjd_cpbh left join c_cdmx on cdmx_cdbh = ctlx_cdbh and cdmx_cpbh = zdjd_cpbh "
        "where ctxx_bh = $1 and ctlx_zdjdlx <> 0 order by c_zdjd.id",
        table);
    for (const Row &row : rows) {
        const bool forEach = AutomaticItems(row.Int("ctlx_zdjdlx")) == AutomaticItems::ForEachGuest;
        // With 1 for each guest, 4 guests get 4. An item of 2 that comes once for the table gives
        // 2 at opening, and is skipped for guests who join.
        if (forEach ? guests <= 0 : origin == WantedItem::Joined) continue;
        items.push_back({.origin = origin,
                         .dish = row.Text("zdjd_cpbh"),
                         .menu = row.Text("ctlx_cdbh"),
                         .quantity = row.Quantity("zdjd_cpsl").Times(Quantity::Whole(forEach ? guests : 1)),
                         .isOnMenu = row.Flag("on_menu")});
    }
    return items;
}

// What came with guests, and wasn't given back.
Rows ChargedForGuests(Sql &sql, const QString &bill)
{
    // Returns are negative and lower the sum: 6 and -2 give 4.
    return sql.Query("select bkkdmx_cpbh, min(bkkdmx_cpmc) as name, min(bkkdmx_cpdw) as unit, "
                     "sum(bkkdmx_cpsl) as quantity from c_bkkdmx "
                     "where bkkdmx_bh = $1 and bkkdmx_sfzdjd = 1 and bkkdmx_sfyd = 0 group by bkkdmx_cpbh",
                     bill);
}

} // namespace

std::vector<WantedItem> AutomaticItemsOf(Sql &sql, const QString &table, int guests)
{
    return OfTableType(sql, table, guests, WantedItem::Automatic);
}

std::vector<WantedItem> ItemsOfJoinedGuests(Sql &sql, const OpenBill &bill, int joined)
{
    Quantities charged;
    for (const Row &row : ChargedForGuests(sql, bill.number))
        charged[row.Text("bkkdmx_cpbh")] = row.Quantity("quantity");
    std::vector<WantedItem> items = OfTableType(sql, bill.table, joined, WantedItem::Joined);
    const std::vector<WantedItem> ofAll = OfTableType(sql, bill.table, bill.guests, WantedItem::Joined);
    // Both lists come from the same query and origin, so index i is the same item, provided that
    // `joined` and the bill's guests are both above 0. If 2 join to make 6 and 4 are charged,
    // min(2, 6 - 4) adds 2; with 5 charged it adds 1. With 3 charged it still adds 2, so what
    // earlier guests gave back isn't added again.
    for (size_t i = 0; i < items.size(); ++i)
        items[i].quantity = std::min(items[i].quantity, ofAll[i].quantity - charged[items[i].dish]);
    std::erase_if(items, [](const WantedItem &item) { return item.quantity <= Quantity{}; });
    return items;
}

QStringList LeftByGuests(Sql &sql, const OpenBill &bill)
{
    const Rows charged = ChargedForGuests(sql, bill.number);
    QStringList left;
    for (const WantedItem &item : OfTableType(sql, bill.table, bill.guests, WantedItem::Joined))
        for (const Row &row : charged)
            if (SameCode(row.Text("bkkdmx_cpbh"), item.dish) && row.Quantity("quantity") > item.quantity)
                left << row.Trimmed("name") + row.Quantity("quantity").Shortest() + row.Trimmed("unit");
    return left;
}

QStringList NotChargedYet(Sql &sql, const OpenBill &bill)
{
    // A line of the dish is enough to count as charged, whatever its quantity.
    return TextsOf(
        sql.Query("select cpxx_mc from c_ctxx join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                  "join c_zdjd on zdjd_ctlxbh = ctlx_bh join c_cpxx on cpxx_bh = zdjd_cpbh "
                  "where ctxx_bh = $1 and ctlx_zdjdlx <> 0 and not exists "
                  "(select from c_bkkdmx where bkkdmx_bh = $2 and bkkdmx_cpbh = zdjd_cpbh) order by c_zdjd.id",
                  bill.table, bill.number),
        "cpxx_mc");
}

std::vector<WantedItem> BookedDishes(Sql &sql, const QString &table, const QString &booking)
{
    if (booking.isEmpty()) return {};
    // The menu is that of the table the guests get, which need not have the booked dish.
    const Rows rows = sql.Query(
        "select ctlx_cdbh, ydcp_cpbh, ydcp_sl, ydcp_dj, ydcp_bz, ydcp_sfxy, cdmx_cpbh is not null as on_menu "
        "from c_ydxx join c_ydcp on ydcp_bh = ydxx_ydcpbh join c_cpxx on cpxx_bh = ydcp_cpbh "
        "join c_ctxx on ctxx_bh = $2 join c_ctlx on ctlx_bh = ctxx_ctlxbh "
        "left join c_cdmx on cdmx_cdbh = ctlx_cdbh and cdmx_cpbh = ydcp_cpbh "
        "where ydxx_id = $1 and ydxx_ydcpbh <> '' order by c_ydcp.id",
        booking, table);
    std::vector<WantedItem> items;
    for (const Row &row : rows) {
        // Line breaks and runs of blanks become single blanks. A note of nothing but blanks ends
        // up empty, and so doesn't become a pair of empty brackets.
        const QString note = row.Text("ydcp_bz").simplified();
        // The booked price goes along even if it wasn't agreed; the present one then replaces it
        // when the item is added.
        items.push_back({.origin = WantedItem::Booked,
                         .dish = row.Text("ydcp_cpbh"),
                         .menu = row.Text("ctlx_cdbh"),
                         .quantity = row.Quantity("ydcp_sl"),
                         .price = {row.Amount("ydcp_dj")},
                         .note = note.isEmpty() ? QString() : WriteCommaText({"[" + note + "]"}),
                         .isOnMenu = row.Flag("on_menu"),
                         .isAgreed = row.Flag("ydcp_sfxy")});
    }
    return items;
}
