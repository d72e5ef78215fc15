/*
 * Reports on whole periods: one row of totals, a day beside other periods, sales by day and
 * category, and settlements singly or by month. Sales are summed from the lines of bills, amounts
 * due and granted come from c_bkjz, and money received by the totals and the months comes from
 * c_skjl. The sums are made in SQL; MonthAnalysis alone turns rows into columns in C++, because
 * its columns depend on the categories that the caller passes in.
 */
#include "rules/reports/period_reports.h"

#include "core/date_range.h"
#include "core/made_row.h"
#include "rules/staff/money_taken.h"

#include <map>

namespace {

// Ends with its condition, so that DailyTrend can append an order and MonthlyTrend can wrap it as
// a subquery. Three kinds of reduction become one figure: 5, 3 and 0.5 give a yhje of 8.5.
const QString settlementsOfTrend = R"sql(
    select id, bkjz_bh, bkjz_ctmclb, bkjz_czy, bkjz_jzrq, bkjz_bkrs as bkrs, bkjz_xfzje as xfje,
           bkjz_ysje + bkjz_yjje as ysje, bkjz_ssje + bkjz_yjje as ssje,
           bkjz_zkyhje + bkjz_mdyhje + bkjz_mlyhje as yhje, bkjz_gzje as qkje
      from c_bkjz where bkjz_jzrq between $1 and $2 )sql";

// What guests paid in the span, whenever their bills were settled; rows for MoneySource::TopUp are none of it.
const QString moneyOfGuests =
    QString(" from c_skjl where skjl_rq between $1 and $2 and skjl_fkfs < %1 and skjl_lx <> '%2' ")
        .arg(int(ShiftSum::Charged))
        .arg(MoneySource::TopUp);

// The lines of some settled bills, with columns that are worked out once for each bill: the offset keeps them apart
// from the lines. Without its quotes the server would not share the work among its processes.
QString LinesOfBills(const QString &columns, const QString &condition)
{
    // The brackets around the condition matter: DayAnalysis passes one with "or" inside, which
    // must not get past the test for settled bills. The text begins with a subquery, so it has to
    // stand behind "from".
    return "(select bkkd_bh, " + columns + " from c_bkkd where bkkd_jzdbh <> '' and (" + condition +
           ") offset '0') bills" + withLines;
}

// The sums of one day while MonthAnalysis collects them. The keys of byCategory are trimmed codes
// in lower case; shares are worked out only when the day is complete.
struct DayOfSales {
    std::map<QString, Money> byCategory;
    Money dishes, fees, makeUps;
};

Row RowOfDay(const QString &date, const DayOfSales &day, const std::vector<CategoryColumns> &categories)
{
    // Percent of the day's dishes: 30 of 120 gives 25.
    const auto shareOf = [&](Money part) { return part.Times(Quantity::Whole(100)).DividedBy(day.dishes); };
    std::vector<std::pair<QByteArray, SqlValue>> values = {
        {"rq", date},
        {"yyehj", day.dishes},
        {"fwfje", day.fees},
        {"zdxfbcje", day.makeUps},
        {"dxcbz", shareOf(day.fees + day.makeUps)},
    };
    // A category without sales that day gets null in both columns, not 0. Sales in a category that
    // isn't in the list still count in yyehj.
    for (const CategoryColumns &category : categories) {
        const auto sold = day.byCategory.find(category.code.toLower());
        const bool isSold = sold != day.byCategory.end();
        values.emplace_back(category.Sales(), isSold ? SqlValue(sold->second) : SqlValue(std::nullopt));
        values.emplace_back(category.Share(), isSold ? SqlValue(shareOf(sold->second)) : SqlValue(std::nullopt));
    }
    return MakeRow(values);
}

} // namespace

// A member's day of joining is stored without a time. What he has paid at a branch is no money of this house.
Row BusinessTotals(Sql &sql, const TimeSpan &span)
{
    // Each subquery is a sum or count without grouping and so gives exactly one row; joined by
    // commas they make one row, which front() relies on. In an empty span the sums are null and
    // the counts 0. For members the start is cut to its day: with a span from "2024-05-03 18:00",
    // a joining day of "2024-05-03" would otherwise sort before it. The test $1 <= $2 then keeps a
    // reversed span within one day from counting anyone.
    return sql
        .QueryPeriod(R"sql(
        select * from
          (select sum(bkjz_xfzje) as xfzje, sum(bkjz_zkyhje + bkjz_mdyhje + bkjz_mlyhje) as yhzje,
                  sum(bkjz_gzje) as qkzje, sum(bkjz_zkyhje) as zkyhhj, sum(bkjz_mdyhje) as mdhj,
                  sum(bkjz_mlyhje) as mlhj, sum(bkjz_fpje) as kfpje, sum(bkjz_zqje) as ffdjqje, count(*) as zdsl
             from c_bkjz where bkjz_jzrq between $1 and $2) settlements,
          (select sum(bkkd_bkrs) as bkrs, count(*) as ktzcs from c_bkkd
            where bkkd_jzdbh <> '' and bkkd_jzsj between $1 and $2) bills,
          (select count(*) as xzhysl from c_hygl where m_jrrq between left($1, 10)::citext and $2 and $1 <= $2) members,
          (select sum(skjl_je) as hyczje from c_skjl where skjl_lx = $3 and skjl_rq between $1 and $2) top_ups,
          (select sum(bkkdmx_cpcb * bkkdmx_cpsl) as xscb from)sql" +
                         settledLines + ") lines, (select sum(skjl_je) as sszje" + moneyOfGuests + ") money",
                     span.from, span.to, MoneySource::TopUp)
        .front();
}

// Reads the bills once for all six periods: each bill is marked with the periods it falls in, its
// lines are summed under each mark, keys differing only in case are merged, and names are joined
// last.
Rows DayAnalysis(Sql &sql, QDate day, DayAnalysisBy by, const QString &search)
{
    // Qt falls back to the last day of a shorter month: 31 March is compared with the end of
    // February, and 29 February with the 28th a year before.
    const QDate monthAgo = day.addMonths(-1), yearAgo = day.addYears(-1);
    // Each name becomes a mark on the bills and then the column of its sum, so the Share calls
    // below must use the same names.
    const std::pair<QString, DateRange> periods[] = {
        {"jr", {day, day}},
        {"yc", DateRange::Of(Period::ThisMonth, day)},
        {"sy", {monthAgo, monthAgo}},
        {"sn", {yearAgo, yearAgo}},
        {"bn", DateRange::Of(Period::ThisYear, day)},
        {"sntq", DateRange::Of(Period::ThisMonth, yearAgo)},
    };
    QStringList firsts, lasts, conditions, marks, sumsOfLines, sums;
    for (const auto &[name, days] : periods) {
        firsts << days.FirstMinute();
        lasts << days.LastMinute();
        // The size is taken after appending, so the first period gets 1, where PostgreSQL arrays
        // start. Both places in the text take the same number.
        conditions << QString("bkkd_jzsj::text between ($1::text[])[%1] and ($2::text[])[%1]").arg(firsts.size());
        marks << conditions.back() + " as " + name;
        // Periods overlap: a bill of the day itself counts in jr, yc and bn alike.
        sumsOfLines << QString("sum(%1) filter (where %2) as %2").arg(lineAmount, name);
        sums << QString("coalesce(sum(%1), 0) as %1").arg(name);
    }
    const bool byDish = by == DayAnalysisBy::Dish;
    const QStringList keys = byDish ? QStringList{"bkkdmx_cpbh", "bkkdmx_cpmc"} : QStringList{"bkkdmx_cpxlbh"};
    const QString key = keys.join(", ");
    const QString named = byDish ? "bkkdmx_cpmc as mc from sold left join c_cpxx on cpxx_bh = bkkdmx_cpbh where" +
                                       IsSearched({"cpxx_jm", "cpxx_mc", "cpxx_txm"}, "$3")
                                 : "cpxl_mc as mc from sold left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh where" +
                                       IsSearched({"cpxl_mc", "bkkdmx_cpxlbh"}, "$3");
    // The earliest and the latest minute give the server one plain range to narrow by; the
    // conditions joined by "or" then drop the bills that lie between the periods.
    const QString inAnyPeriod = "bkkd_jzsj between $4 and $5 and (" + conditions.join(" or ") + ")";
    const QString lines = SummedBy(keys, sumsOfLines.join(", "), LinesOfBills(marks.join(", "), inAnyPeriod));
    // The keys come back as citext, so this grouping merges "Tea" and "tea". A period without
    // sales shows 0 instead of null.
    const QString sold = "select " + key + ", " + sums.join(", ") + " from (" + lines + ") lines group by " + key;
    return sql.QueryPeriod("with sold as (" + sold + ") select sold.*," + Share("jr", "yc") + "as ycbz," +
                               Share("jr", "sy") + "as sybz," + Share("jr", "sn") + "as snbz, " + named +
                               "order by mc, " + key,
                           firsts, lasts, LikeText(search), std::ranges::min(firsts), std::ranges::max(lasts));
}

std::vector<CategoryColumns> CategoriesOfMonthAnalysis(Sql &sql)
{
    std::vector<CategoryColumns> categories;
    for (const Row &row : sql.Query("select cpxl_bh, cpxl_mc from c_cpxl order by cpxl_bh"))
        categories.push_back({row.Text("cpxl_bh").trimmed(), row.Text("cpxl_mc").trimmed()});
    return categories;
}

// Dishes are dated by their bill, fees and make-ups by their settlement. The two are read
// separately and meet in a map by date, so a day found in just one of them still gets a row.
Rows MonthAnalysis(Sql &sql, const TimeSpan &span, const std::vector<CategoryColumns> &categories)
{
    const QString lines = LinesOfBills("left(bkkd_jzsj, 10) as rq", "bkkd_jzsj between $1 and $2");
    // Each half of the union puts 0 where the other has its sums, so that the loop below can add
    // every row to its day without asking where it came from.
    const Rows sums = sql.QueryPeriod("select rq, bkkdmx_cpxlbh::text as category, sum(" + lineAmount +
                                          ") as dishes, 0 as fees, 0 as make_ups from " + lines + R"sql(group by 1, 2
        union all
        select left(bkjz_jzrq, 10), null, 0, sum(bkjz_fwfzje), sum(bkjz_zdxfbzje) from c_bkjz
         where bkjz_jzrq between $1 and $2 group by 1)sql",
                                      span.from, span.to);
    // Descending order of the text puts the newest date first.
    std::map<QString, DayOfSales, std::greater<>> days;
    for (const Row &sum : sums) {
        DayOfSales &day = days[sum.Text("rq")];
        // The cast to text in the query leaves codes that differ in case in separate rows; "A1"
        // and "a1" are added up here under one key, the one RowOfDay looks for.
        day.byCategory[sum.Text("category").trimmed().toLower()] += sum.Amount("dishes");
        day.dishes += sum.Amount("dishes");
        day.fees += sum.Amount("fees");
        day.makeUps += sum.Amount("make_ups");
    }
    Rows rows;
    for (const auto &[date, day] : days) rows.push_back(RowOfDay(date, day, categories));
    return rows;
}

Rows DailyTrend(Sql &sql, const TimeSpan &span)
{
    // Settlements of the same minute are ordered by id, the latest first.
    return sql.QueryPeriod(settlementsOfTrend + "order by bkjz_jzrq desc, id desc", span.from, span.to);
}

Rows MonthlyTrend(Sql &sql, const TimeSpan &span)
{
    // Settlements count in the month they were made, money in the month it came in: a bill settled
    // in May and paid in June adds to xfje of May and ssje of June. Each half gives 0 for what the
    // other knows, and the outer sum merges them. A month stays if it has settlements or if its
    // money doesn't come to 0.
    return sql.QueryPeriod(R"sql(
        select rq, sum(bkrs) as bkrs, sum(xfje) as xfje, sum(ysje) as ysje, sum(money) as ssje, sum(yhje) as yhje,
               sum(qkje) as qkje from
          (select left(bkjz_jzrq, 7) as rq, count(*) as bills, sum(bkrs) as bkrs, sum(xfje) as xfje, sum(ysje) as ysje,
                  0 as money, sum(yhje) as yhje, sum(qkje) as qkje from ()sql" +
                               settlementsOfTrend +
                               R"sql() settlements group by 1
           union all
           select left(skjl_rq, 7), 0, 0, 0, 0, sum(skjl_je), 0, 0)sql" +
                               moneyOfGuests +
                               "group by 1) sums group by 1 having sum(bills) > 0 or sum(money) <> 0 order by 1 desc",
                           span.from, span.to);
}
