/*
 * Lists the lines of settled bills that were returned, given away or sold at a special price,
 * either summed by place and dish or one by one. Both reports put their own columns before the
 * shared From, which brings the joins, the span, the condition and the search. The parameters
 * therefore have fixed places: $1 and $2 are the span, $3 is the search text.
 */
#include "rules/reports/marked_lines.h"

namespace {

const QStringList dishColumns = {"cpxx_bh", "cpxx_jm", "cpxx_mc", "cpxx_txm"};

// A return is stored with a negative quantity, so -2 comes out as 2. The blanks let callers join
// the text directly to other SQL.
QString QuantityOf(MarkedLines lines) { return lines == MarkedLines::Returns ? " -bkkdmx_cpsl " : " bkkdmx_cpsl "; }

QString ConditionOf(MarkedLines lines)
{
    switch (lines) {
    case MarkedLines::Returns: return "bkkdmx_cpsl < 0";
    case MarkedLines::Gifts: return "bkkdmx_cpywzt = 2";
    case MarkedLines::SpecialPrices: // older lines don't name theirs; a member's card may have lowered it further
        // A null bkkdmx_tjid leads to the comparison of prices, in which bkkdmx_kqdj goes before
        // bkkdmx_cpdj. A 0 is not null, so it rules the line out without comparing.
        return "coalesce(bkkdmx_tjid <> 0, coalesce(bkkdmx_kqdj, bkkdmx_cpdj) = bkkdmx_tjdj)";
    }
    return {};
}

// The lines in which one of these columns contains $3.
QString From(MarkedLines lines, const QStringList &searched)
{
    // The left joins keep lines whose point, department or dish has no entry; a text searched in
    // such a missing name doesn't find them.
    return " from c_bkkd" + withLines + R"sql(
          left join c_yyzd on yyzd_bh = bkkdmx_yyzdbh left join c_ygbm on ygbm_bh = bkkdmx_xzbmbh
          left join c_cpxx on cpxx_bh = bkkdmx_cpbh left join c_cpxl on cpxl_bh = cpxx_xlbh
         where bkkd_jzdbh <> '' and bkkd_ldsj between $1 and $2 and )sql" +
           ConditionOf(lines) + " and" + IsSearched(searched, "$3");
}

// Where $3 is looked for, and what sorts the lines that share the same time.
struct Search {
    QStringList columns;
    QString order;
};

Search SearchOf(MarkedLines lines, SearchIn in)
{
    switch (in) {
    case SearchIn::Dish:
        // The column bkkdmx_yy is searched for returns and gifts, but not for special prices.
        return {lines == MarkedLines::SpecialPrices ? dishColumns : dishColumns + QStringList{"bkkdmx_yy"}, "cpxx_mc"};
    case SearchIn::Point: return {{"yyzd_mc"}, "yyzd_mc"};
    case SearchIn::Department: return {{"ygbm_mc"}, "ygbm_mc"};
    case SearchIn::Settlement: return {{"bkkd_jzdbh"}, "bkkd_jzdbh desc"};
    }
    return {};
}

} // namespace

Rows MarkedLinesSummary(Sql &sql, const TimeSpan &span, MarkedLines lines, MarkedBy by, const QString &search)
{
    const QString place = by == MarkedBy::Point ? "yyzd_mc" : "ygbm_mc";
    // The numbers stand for place, category, dish number and dish name, so a dish sold under two
    // names gets two rows.
    return sql.QueryPeriod("select " + place + " as place, cpxl_mc, bkkdmx_cpbh, bkkdmx_cpmc, sum(" +
                               QuantityOf(lines) + ") as sl" + From(lines, dishColumns) +
                               "group by 1, 2, 3, 4 order by 1, 2, 3, 4",
                           span.from, span.to, LikeText(search));
}

Rows MarkedLinesDetail(Sql &sql, const TimeSpan &span, MarkedLines lines, SearchIn in, const QString &search)
{
    const Search way = SearchOf(lines, in);
    // Times are stored as "yyyy-mm-dd HH:MM", so their order as text is their order in time. The
    // line's id comes last to keep the order the same from call to call.
    return sql.QueryPeriod("select bkkd_jzdbh, bkkd_zctmc, bkkd_ldsj, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpdj, "
                           "coalesce(nullif(bkkdmx_zsr, ''), bkkdmx_czy) as bkkdmx_czy, bkkdmx_yy, "
                           "yyzd_mc, ygbm_mc," +
                               QuantityOf(lines) + "as sl," + QuantityOf(lines) + "* bkkdmx_cpdj as je" +
                               From(lines, way.columns) + "order by bkkd_ldsj::text desc, " + way.order +
                               ", c_bkkdmx.id",
                           span.from, span.to, LikeText(search));
}
