/*
 * Reports what settled bills brought in, what their dishes cost and which goods they used. Each
 * report first sums the lines by their keys in a "with" part, then joins the names, filters by
 * them and groups once more, which also merges keys that differ only in case. Names come through
 * left joins, so sales without a matching entry stay in until a filter asks for the missing name.
 */
#include "rules/reports/sales_reports.h"

namespace {

const QString categoryAndDish =
    " left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpxx on cpxx_bh = bkkdmx_cpbh ";
// Goes from the operating point to its plan, from there to the plan's entry for the category, and
// on to the department. Where a step finds nothing, cpbm_mc is null and the line shows up only if
// no department is asked for.
const QString outputDepartment = R"sql( left join c_yyzd on yyzd_bh = bkkdmx_yyzdbh
    left join c_cpfamx on cpfamx_cpfabh = yyzd_cpfabh and cpfamx_cpxlbh = bkkdmx_cpxlbh
    left join c_cpbm on cpbm_bh = cpfamx_cpbmbh )sql";

// Needs categoryAndDish in the statement, the category as $3 and the search text as $4; both
// callers pass them in these places.
QString IsDishAsked()
{
    return IsChosen("cpxl_mc", "$3") + "and" + IsSearched({"cpxx_jm", "cpxx_mc", "cpxx_txm"}, "$4");
}

} // namespace

// Here and below the lines are summed first, so that names are looked up and searched once for each dish.
Rows SalesRanking(Sql &sql, const TimeSpan &span, const QString &category, const QString &search)
{
    // The price is a key too, but stands among the sums because SummedBy would turn it into text.
    // Its place in the grouping is appended below, which works since the statement ends with
    // "group by".
    const QString sold = SummedBy({"bkkdmx_cpbh", "bkkdmx_cpmc", "bkkdmx_cpxlbh"},
                                  "bkkdmx_cpdj, sum(bkkdmx_cpsl) as quantity, sum(" + lineAmount + ") as amount",
                                  settledLines);
    // Three sold at 20 for an amount of 54 give xsje 60, yhje 6 and hhje 54. Ties still get
    // different ranks, as row_number never repeats one.
    return sql.QueryPeriod("with sold as (" + sold + R"sql(, bkkdmx_cpdj)
        select row_number() over (order by sum(amount) desc, sum(quantity) desc, bkkdmx_cpmc, bkkdmx_cpdj, cpxl_mc)
                   as autoid,
               btrim(bkkdmx_cpmc) as xmmc, bkkdmx_cpdj as dj, btrim(cpxl_mc) as xmfl, sum(quantity) as xssl,
               sum(quantity * bkkdmx_cpdj) as xsje, sum(quantity * bkkdmx_cpdj - amount) as yhje,
               sum(amount) as hhje from sold)sql" +
                               categoryAndDish + "where" + IsDishAsked() +
                               "group by bkkdmx_cpmc, bkkdmx_cpdj, cpxl_mc order by autoid",
                           span.from, span.to, category, LikeText(search));
}

Rows CostOfSales(Sql &sql, const TimeSpan &span, const QString &department, const QString &category,
                 const QString &search)
{
    // The number of lines and the sum of their cost prices are kept apart so that the mean
    // survives the second summing: one line at 10 and three adding up to 18 give 28 / 4 = 7, while
    // a mean of the two means would give 8. It is a mean over lines, not weighted by quantity.
    const QString sums = "count(*) as lines, sum(bkkdmx_cpcb) as cost_prices, sum(bkkdmx_cpsl) as quantity,"
                         " sum(bkkdmx_cpcb * bkkdmx_cpsl) as cost, sum(" +
                         lineAmount + ") as amount";
    // The operating point is a key only because the department depends on it; the outer grouping
    // leaves it out, so a dish sold at two points is one row.
    const QString sold = SummedBy({"bkkdmx_cpbh", "bkkdmx_cpmc", "bkkdmx_cpdw", "bkkdmx_cpxlbh", "bkkdmx_yyzdbh"}, sums,
                                  settledLines);
    // The department comes last, as $5, because IsDishAsked already claims $3 and $4. An amount of
    // 200 at a cost of 150 gives a profit of 50 and a margin of 25.
    return sql.QueryPeriod("with sold as (" + sold + R"sql()
        select bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpdw, cpxl_mc, sum(cost_prices) / sum(lines) as pjcb,
               sum(quantity) as xssl, sum(amount) as xsje, sum(cost) as xscb, sum(amount - cost) as xslr,)sql" +
                               Share("sum(amount - cost)", "sum(amount)") + "as lrl from sold" + categoryAndDish +
                               outputDepartment + "where" + IsDishAsked() + "and" + IsChosen("cpbm_mc", "$5") +
                               "group by 1, 2, 3, 4 order by 1, 2, 3, 4",
                           span.from, span.to, category, LikeText(search), department);
}

Rows GoodsUsed(Sql &sql, const TimeSpan &span, const QString &department, const QString &goodsType,
               const QString &search)
{
    // The department is taken from the goods entry itself (bkkdwl_dbh), not from the plan of an
    // operating point.
    const QString used = SummedBy({"bkkdwl_dbh", "bkkdwl_wlbh"}, "sum(bkkdwl_wlsl) as kept, sum(bkkdwl_tlsl) as back",
                                  " c_bkkd join c_bkkdwl on bkkdwl_bh = any(array[bkkd_bh]) and" + isSettledInSpan);
    // What was kept and what came back add up to what was issued: 8 and 2 give llsl 10, tlsl 2 and
    // xhsl 8. Goods without a known department appear under an empty name.
    return sql.QueryPeriod("with used as (" + used + R"sql()
        select coalesce(cpbm_mc, '') as cpbm_mc, bkkdwl_wlbh as wlbh, spxx_mc, splx_mc, spxx_dw,
               sum(kept + back) as llsl, sum(back) as tlsl, sum(kept) as xhsl
          from used left join c_cpbm on cpbm_bh = bkkdwl_dbh left join s_spxx on spxx_bh = bkkdwl_wlbh
          left join s_splx on splx_bh = spxx_lxbh where)sql" +
                               IsChosen("cpbm_mc", "$3") + "and" + IsChosen("splx_mc", "$4") + "and" +
                               IsSearched({"spxx_jm", "spxx_mc", "splx_mc", "spxx_txm"}, "$5") +
                               "group by 1, 2, 3, 4, 5 order by 1, 3, 5, wlbh",
                           span.from, span.to, department, goodsType, LikeText(search));
}
