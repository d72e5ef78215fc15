/*
 * Gathers what is shown about a chosen table: facts about the table and its open bill, together
 * with either the bill's lines or an operator's settlements. Both public readers hand their own
 * row query to Read, which fetches the facts the same way for each.
 */
#include "rules/tables/bill_details.h"

#include "core/clock.h"

namespace {

// Hours and minutes since the guests came. The station that seated them may have been a moment ahead of this one.
QString Stay(const QString &openedAt)
{
    // Seconds are cut off: "2024-05-01 18:30:45" is read as 18:30. Text that doesn't fit the
    // pattern gives an empty stay.
    const QDateTime since = QDateTime::fromString(openedAt.left(16), "yyyy-MM-dd HH:mm");
    if (!since.isValid()) return {};
    const qint64 minutes = std::max<qint64>(0, since.secsTo(Now()) / 60);
    // 125 minutes become "02小时05分". Hours don't turn into days: 1500 minutes are "25小时00分".
    return QString("%1小时%2分").arg(minutes / 60, 2, 10, QChar('0')).arg(minutes % 60, 2, 10, QChar('0'));
}

TableFacts FactsOf(const TTableInfo &table, const Row &row)
{
    const QString from = row.Trimmed("bkkd_htct");
    return {
        .type = row.Trimmed("ctlx_mc"),
        .waiters = row.Text("waiters"),
        .minimum = table.minimum.Shortest() + "元/" + table.minimumBasis,
        .movedFrom = from.isEmpty() ? QString() : from + "换至" + table.name,
        .stay = Stay(table.openedAt),
    };
}

} // namespace

Money Due(const Rows &lines)
{
    Money sum;
    for (const Row &line : lines) sum += line.Amount("bkkdmx_cpzje");
    // Converted once, on the sum and not on each line, so that rounding can't add up.
    return sum.InFen();
}

TableDetails BillDetails::Read(const TTableInfo &table, const Sql::Statement &rows) const
{
    // The left joins keep the facts of a table that has no open bill; only a code that isn't found
    // leaves them empty. Waiters are listed in the order of their ids, not as they were entered.
    const LaterRows facts = db_.QueryLater(
        "select ctlx_mc, bkkd_htct, (select string_agg(ygxx_mc::text, ',' order by c_ygxx.id) from c_ygxx "
        "where c_ygxx.id = any(bkkd_fwyid)) as waiters from c_ctxx "
        "left join c_ctlx on ctlx_bh = ctxx_ctlxbh left join c_bkkd on bkkd_bh = $2 and bkkd_sfzd = 1 "
        "where ctxx_bh = $1",
        table.code, table.bill);
    const Rows shown = db_.Query(rows);
    return {facts->empty() ? TableFacts() : FactsOf(table, facts->front()), shown};
}

TableDetails BillDetails::WithLines(const TTableInfo &table, const QString &onlyOperator) const
{
    if (table.code.isEmpty()) return {};
    return Read(
        table,
        {"select * from c_bkkdmx where bkkdmx_bh = nullif($1::citext, '') and ($2 = '' or bkkdmx_czy = $2) order by id",
         {table.bill, onlyOperator}});
}

TableDetails BillDetails::WithLatestSettlements(const TTableInfo &table, const QString &operatorName) const
{
    // These are the operator's last 25 settlements at whatever table; the chosen one only supplies
    // the facts. The id settles the order of equal times.
    return Read(table, {"select *, bkjz_ssje + bkjz_yjje as ssje from c_bkjz where bkjz_czy = $1 "
                        "order by bkjz_jzrq desc, id desc limit 25",
                        {operatorName}});
}
