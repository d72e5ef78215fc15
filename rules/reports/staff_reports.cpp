#include "rules/reports/staff_reports.h"

namespace {

// Who earns what under the plan $3. A manager who also serves a bill earns in both roles.
// A return takes back its share of the amount, but is no sale that counts.
const QString earnings = R"(
    with roles as (select id as sid, bkkd_yxygbh as sbh, 0 as role from c_bkkd where bkkd_jzsj between $1 and $2 and bkkd_yxygbh <> ''
                   union all
                   select sid, sbh, 1 from c_p_waiter2($1, $2, '', '')),
    for_bills as (
        select ygxx_bh, ygxx_mc, sid, role, bkkd_zctmc, bkkd_czy, bkkd_yyzdbh, bkkd_jdsj, bkkd_ldsj, coalesce(amount, 0) as xfje,
               ygtc_tcfs, ygtc_tcjebl, case ygtc_tcfs when 0 then coalesce(amount, 0) * ygtc_tcjebl else ygtc_tcjebl end as tcje
          from roles join c_ygxx on ygxx_bh = sbh
          join c_ygtc on ygtc_famc = $3 and ygtc_zd_cp = 1 and ygtc_yglxbh = ygxx_yglxbh
          join c_bkkd on c_bkkd.id = sid and bkkd_jzdbh <> ''
         cross join lateral (select sum()" +
                         lineAmount + R"() as amount from c_bkkdmx where bkkdmx_bh = bkkd_bh) consumed),
    for_dishes as (
        select ygxx_bh, ygxx_mc, c_bkkdmx.id, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdzdj, bkkdmx_cpsl, bkkdmx_czy, bkkdmx_yyzdbh,
               xfje, ygtc_tcfs, ygtc_tcjebl, case ygtc_tcfs when 0 then xfje * ygtc_tcjebl else ygtc_tcjebl end as tcje
          from)" + settledLines +
                         "cross join lateral (select" + lineAmount + R"(as xfje) line
          join c_ygxx on ygxx_mc = bkkdmx_jdr
          join c_ygtc on ygtc_famc = $3 and ygtc_zd_cp = 0 and ygtc_yglxbh = ygxx_yglxbh and ygtc_cpbh = bkkdmx_cpbh
         where ygtc_tcfs = 0 or bkkdmx_cpsl > 0) )";

} // namespace

Rows WaiterPerformance(Sql &sql, const TimeSpan &span, const QString &employeeName)
{
    return sql.Query(
        "select ygxx_bh, ygxx_mc, count(*) as cs, sum(bkjz_ysje) as je from c_p_waiter($1, $2, $3, '') group by 1, 2 order by 1", span.from,
        span.to, employeeName);
}

Rows SettlementsOfWaiter(Sql &sql, const TimeSpan &span, const QString &employeeNumber)
{
    return sql.Query("select * from c_p_waiter($1, $2, '', '') where ygxx_bh = $3 order by bkjz_bh desc", span.from, span.to,
                     employeeNumber);
}

Rows Commissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeName)
{
    return sql.Query(earnings + R"(,
        earned as (select ygxx_bh, true as for_bill, ygtc_tcfs = 0 as by_amount, tcje from for_bills
                   union all
                   select ygxx_bh, false, ygtc_tcfs = 0, tcje from for_dishes),
        sums as (select ygxx_bh, coalesce(sum(tcje) filter (where for_bill and by_amount), 0) as zdje,
                        coalesce(sum(tcje) filter (where for_bill and not by_amount), 0) as zdcs,
                        coalesce(sum(tcje) filter (where not for_bill and by_amount), 0) as cpje,
                        coalesce(sum(tcje) filter (where not for_bill and not by_amount), 0) as cpcs from earned group by 1)
        select sums.*, ygxx_mc, yglx_mc, zdje + zdcs as zdxj, cpje + cpcs as cpxj, zdje + cpje as ajetc, zdcs + cpcs as acstc,
               zdje + zdcs + cpje + cpcs as tczje
          from sums join c_ygxx using (ygxx_bh) left join c_yglx on yglx_bh = ygxx_yglxbh where)" +
                         IsChosen("ygxx_mc", "$4") + "order by ygxx_bh",
                     span.from, span.to, plan, employeeName);
}

Rows BillCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber)
{
    return sql.Query(earnings + "select for_bills.*, yyzd_mc from for_bills left join c_yyzd on yyzd_bh = bkkd_yyzdbh"
                                " where ygxx_bh = $4 order by bkkd_zctmc, ygtc_tcfs, yyzd_mc, sid, role",
                     span.from, span.to, plan, employeeNumber);
}

Rows DishCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber)
{
    return sql.Query(earnings + "select for_dishes.*, cpxl_mc, yyzd_mc from for_dishes left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh"
                                " left join c_yyzd on yyzd_bh = bkkdmx_yyzdbh"
                                " where ygxx_bh = $4 order by bkkdmx_cpmc, ygtc_tcfs, yyzd_mc, for_dishes.id",
                     span.from, span.to, plan, employeeNumber);
}
