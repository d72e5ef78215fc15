/*
 * Reads the payment records of c_skjl for two purposes. Receipts and Summary share Select, which
 * applies the filter and turns the number of a tender into its name. OfShift ignores periods and
 * adds up what one operator took and no handover has counted, keeping the ids so that exactly
 * these rows can be marked.
 */
#include "rules/accounts/takings.h"

namespace {

// A way to pay that the house has given a name of its own goes by that.
QStringList NamesOfTenders(Database &db)
{
    QStringList names = PaymentMethods::Names(db);
    for (qsizetype place = 0; place < names.size(); ++place)
        if (!HasOwnName(names[place])) names[place] = tenderNames[place];
    return names;
}

Rows Select(Database &db, const QString &columns, const QString &joined, const QString &order,
            const TakingsFilter &filter)
{
    // In the order of TakingsFilter::Kind, which is the index; the empty text for All switches the
    // condition off.
    const QStringList kinds = {"", MoneySource::Bill, MoneySource::TopUp, MoneySource::Prepayment};
    // PostgreSQL arrays start at 1, hence the + 1. With six names a skjl_fkfs of 6 asks for
    // element 7, gets null, and the row is dropped by the test on mc.
    return db.QueryPeriod(
        "select " + columns + " from c_skjl cross join lateral (select ($6::citext[])[skjl_fkfs + 1]) tender (mc) " +
            joined +
            " where skjl_rq between $1 and $2 and mc is not null and ($4::citext = '' or skjl_lx = $4) "
            "and ($3::citext = '' or skjl_czyid in (select id from c_czy "
            "where czy_mc = $3)) and ($5::citext = '' or mc = $5) " +
            order,
        filter.from, filter.to, filter.cashier, kinds[filter.kind], filter.tender, NamesOfTenders(db));
}

} // namespace

Rows Takings::Receipts(const TakingsFilter &filter) const
{
    return Select(
        db_,
        "c_skjl.id, skjl_djbh as bh, mc, skjl_lx as lx, skjl_je as fkje, skjl_rq as rq, skjl_czy as czy, m_kh, "
        "skjl_bz as bz",
        "left join c_hygl on m_bh = skjl_hybh", "order by skjl_rq desc, c_skjl.id desc", filter);
}

Rows Takings::Summary(const TakingsFilter &filter) const
{
    return Select(db_, "mc, count(*) as cs, sum(skjl_je) as je, coalesce(nullif($3::citext, ''), '所有收款人') as czy",
                  "", "group by mc order by mc", filter);
}

ShiftTakings Takings::OfShift(qint64 operatorId) const
{
    ShiftTakings takings;
    const std::map<ShiftSum, Money *> others{{ShiftSum::Charged, &takings.charged},
                                             {ShiftSum::Invoiced, &takings.invoiced},
                                             {ShiftSum::VouchersHanded, &takings.vouchersHanded}};
    QStringList counted;
    for (const Row &row : db_.Query(
             "select skjl_fkfs, skjl_lx = $2 as prepaid, sum(skjl_je) as amount, string_agg(id::text, ',') as ids "
             "from c_skjl where skjl_jbid is null and skjl_czyid = $1 group by 1, 2",
             operatorId, MoneySource::Prepayment)) {
        const auto sum = ShiftSum(row.Int("skjl_fkfs"));
        const auto other = others.find(sum);
        // Only cash prepayments go to the deposits: 300 and 80 prepaid in cash stay apart, while
        // 200 and 50 prepaid by bank card add up to 250 in one tender, hence the += below.
        Money &amount = other != others.end()                          ? *other->second
                        : row.Flag("prepaid") && sum == ShiftSum::Cash ? takings.deposits
                                                                       : takings.tenders[size_t(sum)];
        amount += row.Amount("amount");
        counted << row.Text("ids");
    }
    // An array literal for PostgreSQL such as {4,7}, or {} when there was nothing to count.
    takings.counted = '{' + counted.join(',') + '}';
    return takings;
}
