#include "rules/ordering/wanted_items.h"

#include "rules/tables/table_types.h"

namespace {

std::vector<WantedItem> OfTableType(Sql &sql, const QString &table, int guests, WantedItem::Origin origin)
{
    std::vector<WantedItem> items;
    const Rows rows = sql.Query("select ctlx_zdjdlx, ctlx_cdbh, zdjd_cpbh, zdjd_cpsl, cdmx_cpbzdj from c_ctxx "
                                "join c_ctlx on ctlx_bh = ctxx_ctlxbh join c_zdjd on zdjd_ctlxbh = ctlx_bh "
                                "join c_cdmx on cdmx_cdbh = ctlx_cdbh and cdmx_cpbh = zdjd_cpbh join c_cpxx on cpxx_bh = zdjd_cpbh "
                                "where ctxx_bh = $1 and ctlx_zdjdlx <> 0 order by c_zdjd.id",
                                table);
    for (const Row &row : rows) {
        const bool forEach = AutomaticItems(row.Int("ctlx_zdjdlx")) == AutomaticItems::ForEachGuest;
        if (forEach ? guests <= 0 : origin == WantedItem::Joined) continue;
        items.push_back({origin, row.Text("zdjd_cpbh"), row.Text("ctlx_cdbh"),
                         row.Amount("zdjd_cpsl").Times(Money::Whole(forEach ? guests : 1)), row.Amount("cdmx_cpbzdj")});
    }
    return items;
}

} // namespace

std::vector<WantedItem> AutomaticItemsOf(Sql &sql, const QString &table, int guests)
{
    return OfTableType(sql, table, guests, WantedItem::Automatic);
}

std::vector<WantedItem> ItemsOfJoinedGuests(Sql &sql, const QString &table, int guests)
{
    return OfTableType(sql, table, guests, WantedItem::Joined);
}

std::vector<WantedItem> BookedDishes(Sql &sql, const QString &table, const QString &booking)
{
    if (booking.isEmpty()) return {};
    const Rows rows = sql.Query("select ctlx_cdbh, ydcp_cpbh, ydcp_sl, cdmx_cpbzdj from c_ydxx join c_ydcp on ydcp_bh = ydxx_ydcpbh "
                                "join c_ctxx on ctxx_bh = $2 join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                                "join c_cdmx on cdmx_cdbh = ctlx_cdbh and cdmx_cpbh = ydcp_cpbh join c_cpxx on cpxx_bh = ydcp_cpbh "
                                "where ydxx_id = $1 and ydxx_ydcpbh <> '' order by c_ydcp.id",
                                booking, table);
    std::vector<WantedItem> items;
    for (const Row &row : rows)
        items.push_back(
            {WantedItem::Booked, row.Text("ydcp_cpbh"), row.Text("ctlx_cdbh"), row.Amount("ydcp_sl"), row.Amount("cdmx_cpbzdj")});
    return items;
}
