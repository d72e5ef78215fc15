/*
 * Keeps the small and big unit of each goods item in c_dwzh, one row for each item, and converts
 * entered counts to base units. A ratio of zero means that the item lacks that unit. Of gives such
 * an empty conversion for an item without a row, so callers needn't tell the cases apart.
 */
#include "rules/stock/unit_conversions.h"

#include "rules/setup_row.h"
#include "rules/stock/checked_product.h"

namespace {

// Save calls it for the new and the previous state, so both sides list the same columns in the
// same order.
ColumnValues Values(const UnitConversion &units)
{
    return {{"dwzh_xdw", units.smallUnit},
            {"dwzh_xdwzhbl", units.smallInBase, ColumnValue::WithPrevious},
            {"dwzh_ddw", units.bigUnit},
            {"dwzh_ddwzhbl", units.baseInBig, ColumnValue::WithPrevious}};
}

} // namespace

Quantity UnitConversion::Total(const UnitCounts &counts) const
{
    // With 12 base units in a big one and 10 small ones in a base unit, 2 big, 3 base and 5 small
    // give 3 + 24 + 0.5 = 27.5. Without a small unit its count is ignored, which also avoids
    // dividing by zero.
    return counts.base + CheckedProduct(counts.big, baseInBig) +
           (HasSmall() ? counts.small.DividedBy(smallInBase) : Quantity{});
}

Rows UnitConversions::List() const
{
    // Left joins keep goods that have no type or no units.
    return db_.Query("select s_spxx.id, spxx_bh, spxx_mc, spxx_lxbh, splx_mc, spxx_dw, spxx_jm, spxx_txm, "
                     "dwzh_xdw, dwzh_xdwzhbl, dwzh_ddw, dwzh_ddwzhbl "
                     "from s_spxx left join s_splx on splx_bh = spxx_lxbh left join c_dwzh on dwzh_spbh = spxx_bh "
                     "order by spxx_bh, spxx_mc");
}

UnitConversion UnitConversions::Of(const QString &goods) const
{
    const auto row = db_.First("select * from c_dwzh where dwzh_spbh = $1", goods);
    if (!row) return {{goods}};
    return {{goods},
            row->Text("dwzh_xdw"),
            row->Quantity("dwzh_xdwzhbl"),
            row->Text("dwzh_ddw"),
            row->Quantity("dwzh_ddwzhbl")};
}

QString UnitConversions::Save(const UnitConversion &units, const UnitConversion &before)
{
    const QString &goods = units.goods.code;
    Transaction change(db_);
    HoldSeen(change, "s_spxx", {units.goods}, "物料");
    // The update on conflict changes nothing, but makes the statement return the id for a row that
    // already existed as well; "do nothing" would return none.
    const qint64 id = change
                          .First("insert into c_dwzh (dwzh_spbh) values ($1) on conflict (dwzh_spbh) "
                                 "do update set dwzh_spbh = excluded.dwzh_spbh returning id",
                                 goods)
                          ->Id();
    SaveSetupRow(change, "c_dwzh", {goods, id}, Values(units), Values(before));
    // One of them may come from another station.
    if (change.First("select 1 from c_dwzh join s_spxx on spxx_bh = dwzh_spbh where c_dwzh.id = $1 "
                     "and (spxx_dw in (dwzh_xdw, dwzh_ddw) or dwzh_xdw <> '' and dwzh_xdw = dwzh_ddw)",
                     id))
        throw Error(mustDiffer);
    // Reached only when the stored names differ. Both extra units may be empty, since the check
    // skips an empty small unit when it compares the two.
    change.Commit();
    return goods;
}

void UnitConversions::Remove(const SeenRow &goods)
{
    // Goes by the id of the goods item, so a code changed since it was shown doesn't matter.
    db_.Change("delete from c_dwzh using s_spxx where dwzh_spbh = spxx_bh and s_spxx.id = $1", goods.id);
}
