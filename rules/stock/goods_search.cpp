/*
 * Builds the queries that find goods by view, type, text and scanned code. ConditionOf supplies
 * the condition for a view and relies on the names that Find gives to its joins. In the views over
 * all warehouses, a null kcsl means that there is no stock row, whereas 0 means that the stock is
 * used up.
 */
#include "rules/stock/goods_search.h"

#include "core/contains_text.h"

namespace {

QString ConditionOf(GoodsView view)
{
    // Comparisons with null aren't true, so kcsl conditions leave out goods without a stock row
    // unless they say otherwise, as OutOfStock does with coalesce. The two warehouse views can't
    // use kcsl: there it is just the name of a result column, unknown to the where clause.
    switch (view) {
    case GoodsView::Usable: return "spxx_jy = 0";
    case GoodsView::OutOfStock: return "spxx_jy = 0 and coalesce(kcsl, 0) = 0";
    case GoodsView::InStock: return "spxx_jy = 0 and kcsl <> 0";
    case GoodsView::AtOrBelowLimit: return "spxx_jy = 0 and kcsl <= spxx_kcxx";
    case GoodsView::UsedUp: return "spxx_jy = 0 and kcsl = 0";
    case GoodsView::NeverStocked: return "spxx_jy = 0 and kcsl is null";
    case GoodsView::WithType: return "spxx_jy = 0 and splx_bh is not null";
    case GoodsView::InWarehouse: return "splx_bh is not null";
    case GoodsView::UsableInWarehouse: return "spxx_jy = 0 and splx_bh is not null";
    case GoodsView::Catalogue: break;
    }
    return "true";
}

} // namespace

QString GoodsSearch::Names(const QString &parameter)
{
    return QString("(%1::citext = '%%' or spxx_bh like %1 or spxx_mc like %1 or spxx_jm like %1 or spxx_txm like %1)")
        .arg(parameter);
}

Rows GoodsSearch::Find(const GoodsFilter &filter) const
{
    const QString goods = "s_spxx left join s_splx on splx_bh = spxx_lxbh ";
    const QString conditions = "where " + ConditionOf(filter.view) + " and ($1::citext = '' or spxx_lxbh = $1) and " +
                               Names("$2") + " order by " +
                               WholeFirst("$2", {"spxx_bh", "spxx_txm", "spxx_mc", "spxx_jm"}) + "spxx_bh";
    // An inner join: goods without a row in this warehouse drop out, those with a stock of 0 stay.
    if (filter.view == GoodsView::InWarehouse || filter.view == GoodsView::UsableInWarehouse)
        return sql_.Query("select s_spxx.*, splx_mc, kc_sl as kcsl, kc_cbj from " + goods +
                              "join s_kc on kc_spbh = spxx_bh and kc_ckbh = $3 " + conditions,
                          filter.type, ContainsText(filter.text), filter.warehouse);
    // Summed before joining, so that goods in several warehouses appear once.
    return sql_.Query(
        "select s_spxx.*, splx_mc, kcsl from " + goods +
            "left join (select kc_spbh, sum(kc_sl) as kcsl from s_kc group by kc_spbh) stock on kc_spbh = spxx_bh " +
            conditions,
        filter.type, ContainsText(filter.text));
}

std::optional<Row> GoodsSearch::Scanned(const QString &code) const
{
    if (code.isEmpty()) return {}; // it would be the barcode of all goods that have none
    // False sorts before true, so a match by code comes first. Among goods sharing a barcode, the
    // lowest code wins.
    return sql_.First(
        "select * from s_spxx where spxx_jy = 0 and (spxx_bh = $1 or spxx_txm = $1) order by spxx_bh <> $1, spxx_bh",
        code);
}
