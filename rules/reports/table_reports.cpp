/*
 * Builds the SQL for the table and consumption reports and runs it with the span as $1 and $2, the
 * filters after them. The turnover and consumption reports read their lines through LinesOf, and
 * amounts come from the shared lineAmount, so a line has the same worth in each report. StayOf
 * runs no query: it reads two times from a row of TablesInUse.
 */
#include "rules/reports/table_reports.h"

#include <QDateTime>

namespace {

// Left joins, so a bill whose table or type is gone still reaches the filters. The query in front
// must offer a single bkkd_ctbh.
const QString tableAndType = " left join c_ctxx on ctxx_bh = bkkd_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh ";

// The bills opened in the span with their lines.
QString LinesOf(Guests guests)
{
    // withLines stops inside its join condition, so the span is added with "and", and a caller can
    // still append joins and a where, as ConsumptionLines does.
    const QString lines = " c_bkkd" + withLines + "and bkkd_jdsj between $1 and $2 ";
    if (guests == Guests::All) return lines;
    return lines + (guests == Guests::Present ? "and bkkd_sfzd = 1 " : "and bkkd_sfzd = 0 ");
}

} // namespace

Rows TablesInUse(Sql &sql, const TimeSpan &span, const QString &tableType, const QString &search)
{
    // The lines are summed in a subselect, so a bill without lines keeps its row. The id ends the
    // order so that equal rows don't change places between calls.
    return sql.QueryPeriod(R"sql(
        select bkkd_bh, bkkd_ctbh, bkkd_zctmc, ctlx_mc, ctqy_mc, bkkd_bkrs, bkkd_jdsj, bkkd_yjje, yyzd_mc, bkkd_bz,
               to_char(localtimestamp, 'YYYY-MM-DD HH24:MI') as now, (select sum()sql" +
                               lineAmount + ") from c_bkkdmx where bkkdmx_bh = bkkd_bh) as xfje from c_bkkd" +
                               tableAndType +
                               R"sql(
          left join c_ctqy on ctqy_bh = bkkd_ctqybh left join c_yyzd on yyzd_bh = bkkd_yyzdbh
         where bkkd_jzdbh = '' and bkkd_jdsj between $1 and $2 and)sql" +
                               IsChosen("ctlx_mc", "$3") + "and" +
                               IsSearched({"ctxx_bh", "ctxx_jm", "ctxx_mc", "yyzd_mc", "bkkd_bz", "ctqy_mc"}, "$4") +
                               "order by bkkd_jdsj desc, ctxx_bh, xfje desc nulls last, c_bkkd.id",
                           span.from, span.to, tableType, LikeText(search));
}

QString StayOf(const Row &table)
{
    // Cut to the minute because the format has to match the whole text. If a time can't be read,
    // secsTo gives 0.
    const auto timeOf = [&](const char *column) {
        return QDateTime::fromString(table.Text(column).left(16), "yyyy-MM-dd HH:mm");
    };
    // The station that seated them may have been a moment ahead of the server.
    const qint64 minutes = std::max<qint64>(0, timeOf("bkkd_jdsj").secsTo(timeOf("now")) / 60);
    // From 18:10 to 20:15 it is 125 minutes: 125 / 60 = 2 and 125 % 60 = 5, so "2小时5分". 45 minutes
    // give "0小时45分".
    const QString hours = QString::number(minutes / 60) + "小时";
    return minutes % 60 == 0 ? hours : hours + QString::number(minutes % 60) + "分";
}

Rows TableTurnover(Sql &sql, const TimeSpan &span, const QString &tableType, const QString &search)
{
    // Bills and guests are counted before lines come in; joined directly, a bill with five lines
    // would count five times. "using" leaves one bkkd_ctbh for tableAndType to refer to.
    return sql.QueryPeriod(R"sql(
        with used as (select bkkd_ctbh, count(*) as ktzcs, sum(bkkd_bkrs) as bkzs from c_bkkd
                       where bkkd_jzdbh <> '' and bkkd_jdsj between $1 and $2 group by 1),
             consumed as (select bkkd_ctbh, sum(amount) as amount from ()sql" +
                               SummedBy({"bkkd_ctbh"}, "sum(" + lineAmount + ") as amount", LinesOf(Guests::Gone)) +
                               R"sql() lines group by 1)
        select used.*, ctxx_mc, ctlx_mc, coalesce(amount, 0) as xfze,)sql" +
                               Quotient("amount", "bkzs") + "as rjxf," + Quotient("amount", "ktzcs") +
                               "as tjxf from used left join consumed using (bkkd_ctbh)" + tableAndType + "where" +
                               IsChosen("ctlx_mc", "$3") + "and" + IsSearched({"ctxx_jm", "ctxx_mc", "ctxx_bh"}, "$4") +
                               "order by ctxx_ctqybh, bkkd_ctbh collate map_order",
                           span.from, span.to, tableType, LikeText(search));
}

// Plain texts are sorted much faster than those that ignore the case of their letters.
Rows ConsumptionLines(Sql &sql, const TimeSpan &span, Guests guests, const QString &search)
{
    // c_ctxx is joined for the search alone; the names shown are those kept in the bill and its
    // lines.
    return sql.QueryPeriod(
        R"sql(
        select bkkd_bh, bkkd_zctmc, bkkd_jdsj, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpdw, bkkdmx_cpdj, bkkdmx_cpdzl,
               bkkdmx_cpdzdj, bkkdmx_cpsl, bkkdmx_czy, bkkdmx_jdr,)sql" +
            lineAmount + "as je from" + LinesOf(guests) + "left join c_ctxx on ctxx_bh = bkkd_ctbh where" +
            IsSearched({"ctxx_bh", "ctxx_jm", "ctxx_mc", "bkkd_bh", "bkkd_czy", "bkkdmx_cpmc"}, "$3") +
            "order by bkkd_jdsj::text desc, bkkd_zctmc::text, bkkdmx_cpmc::text, c_bkkdmx.id",
        span.from, span.to, LikeText(search));
}

Rows ConsumptionByCategory(Sql &sql, const TimeSpan &span, Guests guests, const QString &category,
                           const QString &search)
{
    // Counts and sums are carried along because means can't be added up: one line at 10 and three
    // at 20 must give 70 / 4 = 17.5, not 15. Each line weighs the same, whatever its quantity.
    const QString sums = "count(*) as lines, sum(bkkdmx_cpdzdj) as prices, sum(bkkdmx_cpsl) as quantity, sum(" +
                         lineAmount + ") as amount";
    const QString sold = SummedBy({"bkkdmx_cpxlbh", "bkkdmx_cpbh", "bkkdmx_cpmc", "bkkdmx_cpdw"}, sums,
                                  LinesOf(guests));
    // The numbers in "group by" and "order by" mean the first five columns, so a new column
    // belongs behind them. The dish name comes from the line: a renamed dish has a row for each
    // name.
    return sql.QueryPeriod("with sold as (" + sold + R"sql()
        select cpdl_mc, cpxl_mc, bkkdmx_cpmc, bkkdmx_cpdw, bkkdmx_cpbh, sum(prices) / sum(lines) as pjdj,
               sum(quantity) as xfsl, sum(amount) as xfje from sold
          left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpdl on cpdl_bh = cpxl_ssdlbh
          left join c_cpxx on cpxx_bh = bkkdmx_cpbh
         where)sql" + IsChosen("cpxl_mc", "$3") +
                               "and" + IsSearched({"cpxx_jm", "cpxx_mc", "cpxx_txm"}, "$4") +
                               "group by 1, 2, 3, 4, 5 order by 1, 2, 3, 4, 5",
                           span.from, span.to, category, LikeText(search));
}
