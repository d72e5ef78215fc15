#include "rules/stock/unit_conversions.h"

#include "rules/stock/checked_product.h"

Money UnitConversion::Total(const UnitCounts &counts) const
{
    return counts.base + CheckedProduct(counts.big, dwzh_ddwzhbl) +
           (HasSmall() ? counts.small.DividedBy(dwzh_xdwzhbl) : Money{});
}

Rows UnitConversions::List() const
{
    return db_.Query(
        "select s_spxx.id, spxx_bh, spxx_mc, spxx_lxbh, splx_mc, spxx_dw, spxx_jm, spxx_txm, "
        "dwzh_xdw, dwzh_xdwzhbl, dwzh_ddw, dwzh_ddwzhbl "
        "from s_spxx left join s_splx on splx_bh = spxx_lxbh left join c_dwzh on dwzh_spbh = spxx_bh order by spxx_bh, spxx_mc");
}

UnitConversion UnitConversions::Of(const QString &goods) const
{
    const auto row = db_.First("select * from c_dwzh where dwzh_spbh = $1", goods);
    if (!row) return {goods};
    return {goods, row->Text("dwzh_xdw"), row->Amount("dwzh_xdwzhbl"), row->Text("dwzh_ddw"),
            row->Amount("dwzh_ddwzhbl")};
}

void UnitConversions::Save(const UnitConversion &units)
{
    db_.Execute(
        "insert into c_dwzh (dwzh_spbh, dwzh_xdw, dwzh_xdwzhbl, dwzh_ddw, dwzh_ddwzhbl) values ($1, $2, $3, $4, $5) "
        "on conflict (dwzh_spbh) do update set dwzh_xdw = $2, dwzh_xdwzhbl = $3, dwzh_ddw = $4, dwzh_ddwzhbl = $5",
        units.dwzh_spbh, units.dwzh_xdw, units.dwzh_xdwzhbl, units.dwzh_ddw, units.dwzh_ddwzhbl);
}

void UnitConversions::Remove(const QString &goods) { db_.Execute("delete from c_dwzh where dwzh_spbh = $1", goods); }
