#include "rules/reports/staff_reports.h"

namespace {

// Each employee with the rules that the plan $3 has for his type, and the bills settled in the span. Their numbers are
// all in capitals, and compared faster as plain texts. Without their count the server would search from either end.
const QString rules = R"sql(
    with rules as not materialized (select c_ygxx.id as employee, ygxx_bh, ygxx_mc, ygtc_zd_cp, ygtc_cpbh, ygtc_tcfs,
                                           ygtc_tcjebl
                     from c_ygxx join c_ygtc on ygtc_famc = $3 and ygtc_yglxbh = ygxx_yglxbh),
    settled as materialized (select bkkd_bh::text as number, bkkd_yxygid || bkkd_fwyid as team
                               from c_bkkd where)sql" +
                      isSettledInSpan + R"sql(),
    numbers as materialized (select min(number)::citext as lowest, max(number)::citext as highest, count(*)
                               from settled))sql";

// What a rule pays for an amount, or for so many sales.
QString Commission(const QString &amount, const QString &sales)
{
    return " ygtc_tcjebl * case ygtc_tcfs when 0 then " + amount + " else " + sales + " end as tcje ";
}

// Few lines earn, so they are looked up rule by rule, between the lowest and the highest bill number of the span.
// A return takes back its share of the amount. What came back whole is no sale that counts.
const QString linesThatEarn = R"sql( rules cross join numbers cross join lateral (
    select * from c_bkkdmx where ygtc_zd_cp = 0 and bkkdmx_cpbh = ygtc_cpbh and bkkdmx_jdrid = employee
       and bkkdmx_bh between lowest and highest and (ygtc_tcfs = 0 or bkkdmx_cphcsl > 0) offset 0) lines
    join settled on number = bkkdmx_bh::text )sql";

// The bills are summed by who managed and served them. A manager who also serves a bill earns in both roles.
const QString earnedWithBills = "select ygxx_bh, ygtc_zd_cp, ygtc_tcfs," + Commission("amount", "bills") + "from (" +
                                "select team, sum(" + lineAmount +
                                ") as amount, 0 as bills from (select bkkd_bh, bkkd_yxygid || bkkd_fwyid as team "
                                "from c_bkkd where" +
                                isSettledInSpan + "offset '0') bills" + withLines +
                                R"sql(group by 1 union all select team, 0, count(*) from settled group by 1) teams
    cross join unnest(team) earner join rules on ygtc_zd_cp = 1 and employee = earner )sql";

const QString earnedWithDishes = "select ygxx_bh, ygtc_zd_cp, ygtc_tcfs," +
                                 Commission("sum(" + lineAmount + ")", "count(*)") + "from" + linesThatEarn +
                                 "group by 1, 2, 3, ygtc_tcjebl";

} // namespace

// What c_p_waiter tells of each bill, summed by who served them together: so the server can share the work.
Rows WaiterPerformance(Sql &sql, const TimeSpan &span, const QString &employeeName)
{
    const QString ofSettled = "bkkd_fwy::text as numbers, bkkd_fwyid as ids, %1 from c_bkkd "
                              "where bkkd_sfzd = 0 and bkkd_jzsj between $1 and $2 ";
    return sql.QueryPeriod("with teams as (select " +
                               ofSettled.arg("count(*) as bills, "
                                             "sum(bkkd_fwf * bkkd_fwfdzl + bkkd_zdxfbzje * bkkd_zdxfbzdzl) as amount") +
                               "group by 1, 2 union all select numbers, ids, 0, sum(" + lineAmount + ") from (select " +
                               ofSettled.arg("bkkd_bh") + "offset '0') bills" + withLines + R"sql(group by 1, 2)
        select coalesce(ygxx_bh, '') as ygxx_bh, coalesce(ygxx_mc, '') as ygxx_mc, sum(bills) as cs, sum(amount) as je
          from teams cross join lateral (select distinct * from unnest(string_to_array(numbers, ','), ids))
               waiter (number, employee)
          left join c_ygxx on c_ygxx.id = employee where btrim($3::text) = '' or ygxx_mc = $3
         group by 1, 2 order by 1)sql",
                           span.from, span.to, employeeName);
}

Rows SettlementsOfWaiter(Sql &sql, const TimeSpan &span, const QString &employeeNumber)
{
    return sql.QueryPeriod("select * from c_p_waiter($1, $2, '', '') where ygxx_bh = $3 order by bkjz_bh desc",
                           span.from, span.to, employeeNumber);
}

Rows Commissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeName)
{
    return sql.QueryPeriod(rules + ", earned as (" + earnedWithBills + " union all " + earnedWithDishes + R"sql(),
        sums as (select ygxx_bh, coalesce(sum(tcje) filter (where ygtc_zd_cp = 1 and ygtc_tcfs = 0), 0) as zdje,
                        coalesce(sum(tcje) filter (where ygtc_zd_cp = 1 and ygtc_tcfs <> 0), 0) as zdcs,
                        coalesce(sum(tcje) filter (where ygtc_zd_cp = 0 and ygtc_tcfs = 0), 0) as cpje,
                        coalesce(sum(tcje) filter (where ygtc_zd_cp = 0 and ygtc_tcfs <> 0), 0) as cpcs
                   from earned group by 1)
        select sums.*, ygxx_mc, yglx_mc, zdje + zdcs as zdxj, cpje + cpcs as cpxj, zdje + cpje as ajetc,
               zdcs + cpcs as acstc, zdje + zdcs + cpje + cpcs as tczje
          from sums join c_ygxx using (ygxx_bh) left join c_yglx on yglx_bh = ygxx_yglxbh where)sql" +
                               IsChosen("ygxx_mc", "$4") + "order by ygxx_bh",
                           span.from, span.to, plan, employeeName);
}

Rows BillCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber)
{
    return sql.QueryPeriod(rules + R"sql(,
        roles as (select c_bkkd.id as sid, role from c_bkkd
                   cross join unnest(bkkd_yxygid || bkkd_fwyid) with ordinality team (earner, role)
                    join c_ygxx on c_ygxx.id = earner and ygxx_bh = $4 where bkkd_jzsj between $1 and $2)
        select rules.*, bkkd_zctmc, bkkd_czy, bkkd_jdsj, bkkd_ldsj, yyzd_mc, xfje,)sql" +
                               Commission("xfje", "1") + R"sql(
          from roles join c_bkkd on c_bkkd.id = any(array[sid]) and bkkd_jzdbh <> ''
          join rules on ygtc_zd_cp = 1 and ygxx_bh = $4
          left join c_yyzd on yyzd_bh = bkkd_yyzdbh
         cross join lateral (select coalesce(sum()sql" +
                               lineAmount + R"sql(), 0) as xfje from c_bkkdmx where bkkdmx_bh = bkkd_bh) consumed
         order by bkkd_zctmc, ygtc_tcfs, yyzd_mc, sid, role)sql",
                           span.from, span.to, plan, employeeNumber);
}

Rows DishCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber)
{
    return sql.QueryPeriod(
        rules + "select rules.*, bkkdmx_cpbh, bkkdmx_cpmc, cpxl_mc, bkkdmx_cpdzdj, bkkdmx_cpsl, bkkdmx_czy, yyzd_mc," +
            lineAmount + "as xfje," + Commission(lineAmount, "1") + "from" + linesThatEarn + R"sql(
          left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_yyzd on yyzd_bh = bkkdmx_yyzdbh
         where ygxx_bh = $4 order by bkkdmx_cpmc, ygtc_tcfs, yyzd_mc, lines.id)sql",
        span.from, span.to, plan, employeeNumber);
}
