/*
 * Answers the inventory's lists with one SQL statement each, without changing anything. Stock adds
 * up the current balances in s_kc, while the other three work from the lines in s_djmx. Whether a
 * line comes in or goes out is decided by its type alone, through the condition from ComesIn,
 * because quantities are stored without a direction.
 */
#include "rules/stock/stock_queries.h"

#include "core/contains_text.h"
#include "rules/stock/goods_search.h"
#include "rules/stock/stock_document_type.h"

namespace {

using Type = StockDocumentType;

QString ComesIn()
{
    // The condition is made from the type table, so it follows a change there. It now reads
    // djmx_lx in (0, 1, 2, 3, 4, 5, 12).
    QStringList codes;
    for (const Type &type : Type::All())
        if (type.comesIn) codes << QString::number(type.code);
    return "djmx_lx in (" + codes.join(", ") + ")";
}

// The change query's columns for what moved within its days.
const std::vector<std::pair<Type::Code, QString>> changeColumns{
    {Type::Purchase, "cgjh"},       {Type::SalesReturn, "xsth"},
    {Type::IssueReturn, "llth"},    {Type::ConsumptionReturn, "xhth"},
    {Type::Surplus, "py"},          {Type::Sale, "xsck"},
    {Type::PurchaseReturn, "cgth"}, {Type::Issue, "llck"},
    {Type::Consumption, "xhll"},    {Type::Loss, "pk"},
    {Type::TransferOut, "dbck"},    {Type::TransferIn, "dbrk"},
};

} // namespace

Rows StockQueries::Stock(const StockFilter &filter, bool withEmpty) const
{
    // The average is weighted over the warehouses: 10 pieces at 5 and 30 at 7 are worth 260, which
    // gives 6.5. nullif avoids a division by zero, and the average is then 0. Goods without a row
    // in s_kc don't appear, even with withEmpty; goods below 0 appear without it.
    return sql_.Query("select kc_spbh, spxx_mc, spxx_dw, splx_mc, spxx_txm, sl, zje, coalesce(used, 0) as used, "
                      "coalesce(zje::numeric(48, 20) / nullif(sl, 0), 0) as cbj "
                      "from (select kc_spbh, sum(kc_sl) as sl, sum(kc_sl * kc_cbj) as zje from s_kc "
                      "where $1::citext = '' or kc_ckbh = $1 group by kc_spbh) stock "
                      "join s_spxx on spxx_bh = kc_spbh join s_splx on splx_bh = spxx_lxbh "
                      "left join (select bkkdwl_wlbh, sum(bkkdwl_wlsl) as used from c_bkkd "
                      "join c_bkkdwl on bkkdwl_bh = bkkd_bh where bkkd_sfzd = 1 and $1::citext in ('', bkkdwl_ckbh) "
                      "group by bkkdwl_wlbh) open_bills on bkkdwl_wlbh = kc_spbh where ($2 or sl <> 0) and " +
                          GoodsSearch::Names("$3") + " order by kc_spbh",
                      filter.warehouse, withEmpty, ContainsText(filter.text));
}

Rows StockQueries::Movements(const QString &goods, const StockFilter &filter) const
{
    // Both columns test the same condition, so a line has its quantity in one and 0 in the other.
    // A null type lets every type through.
    return sql_.QueryPeriod(
        QString("select s_djmx.*, djxx_ywdwmc, ckxx_mc, "
                "case when %1 then djmx_zsl else 0 end as rk, case when %1 then 0 else djmx_zsl end as ck "
                "from s_djmx join s_djxx on djxx_bh = djmx_bh join s_ckxx on ckxx_bh = djmx_ckbh "
                "where djmx_spbh = $1 and djmx_rq >= $2 and djmx_rq < $3 and ($4::integer is null or djmx_lx = $4) "
                "and ($5::citext = '' or djmx_ckbh = $5) order by s_djmx.id")
            .arg(ComesIn()),
        goods, filter.From(), filter.Until(), filter.type ? SqlValue(*filter.type) : SqlValue(std::nullopt),
        filter.warehouse);
}

// Opening balances count as earlier, whatever their date. Every line is read, so dates and codes are compared as plain
// texts there.
Rows StockQueries::Changes(const StockFilter &filter) const
{
    // A sum without matching rows is null, so coalesce makes it 0.
    const auto sum = [](const QString &value, const QString &condition, const QString &name) {
        return QString("coalesce(sum(%1) filter (where %2), 0) as %3").arg(value, condition, name);
    };
    // The closing stock sums everything with its sign: 20 before, 8 in and 5 out give 23. Over all
    // warehouses a transfer counts in rkhj and in ckhj and cancels out here.
    const QString withSign = "case when " + ComesIn() + " then sl else -sl end";
    QStringList sums{sum(withSign, "earlier", "qcsl"), sum("sl", "not earlier and " + ComesIn(), "rkhj"),
                     sum("sl", "not earlier and not " + ComesIn(), "ckhj"), sum(withSign, "true", "qmkc")};
    for (const auto &[type, name] : changeColumns)
        sums << sum("sl", "not earlier and djmx_lx = " + QString::number(type), name);

    // Lines are summed by goods and type before the join, which then has few rows to match. The
    // left join keeps goods that never moved. greatest still lets all earlier lines in when the
    // period ends before it begins. lower is needed because plain texts heed letter case.
    return sql_.QueryPeriod(
        "select spxx_bh as bh, spxx_mc as mc, spxx_dw as dw, " + sums.join(", ") +
            " from s_spxx left join (select djmx_spbh::text as goods, djmx_lx, "
            "djmx_lx = 0 or djmx_rq::text < $1 as earlier, sum(djmx_zsl) as sl from s_djmx "
            "where (djmx_lx = 0 or djmx_rq::text < greatest($1, $2)) and ($3::citext = '' or djmx_ckbh = $3) "
            "group by 1, 2, 3) moved on lower(goods) = lower(spxx_bh::text) where " +
            GoodsSearch::Names("$4") + " group by s_spxx.id order by spxx_bh",
        filter.From(), filter.Until(), filter.warehouse, ContainsText(filter.text));
}

Rows StockQueries::Purchases(const QString &goods, const StockFilter &filter) const
{
    // Only purchases are listed; what was returned later isn't deducted.
    return sql_.QueryPeriod(
        "select s_djmx.*, djxx_ywdwmc, djmx_dj * djmx_zsl as zje from s_djmx join s_djxx on djxx_bh = djmx_bh "
        "where djmx_spbh = $1 and djmx_lx = $2 and djmx_rq >= $3 and djmx_rq < $4 order by s_djmx.id desc",
        goods, int(Type::Purchase), filter.From(), filter.Until());
}
