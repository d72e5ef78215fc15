/*
 * Works out in which ways the money paid ahead on bills came in, moves it between bills and puts
 * it into words. c_bkkd holds the total of a bill, c_skjl the receipts with their ways; cash is
 * what the receipts in other ways leave of the total.
 */
#include "rules/tables/prepayment.h"

#include "rules/staff/money_taken.h"

#include <numeric>

Prepayment Prepayment::Of(Sql &sql, const QStringList &bills)
{
    // With 200 on the bills and a receipt of 50 in another way, that way gets 50 and cash −50; the
    // c_bkkd row then adds 200 to cash, which makes 150.
    Prepayment prepaid;
    // The rest of what stands on the bills is cash.
    for (const Row &row :
         sql.Query("select skjl_fkfs as way, sum(skjl_je) as amount from c_skjl where skjl_djbh = any($1::citext[]) "
                   "and skjl_lx = $2 and skjl_fkfs <> $3 group by 1 "
                   "union all select $3, sum(bkkd_yjje) from c_bkkd where bkkd_bh = any($1::citext[])",
                   bills, MoneySource::Prepayment, int(Tender::Cash))) {
        const auto way = Tender(row.Int("way"));
        prepaid.By(way) += row.Amount("amount");
        if (way != Tender::Cash) prepaid.By(Tender::Cash) -= row.Amount("amount");
    }
    return prepaid;
}

void Prepayment::Move(Transaction &change, const QString &from, const QString &to)
{
    // `given` shows the row as it was before the statement, so 200 and 50 become 0 and 250 in one
    // go. Two changed rows prove that both bills are open; the same bill given twice changes one
    // and is refused.
    const int moved = change.Execute(
        "update c_bkkd bill set "
        "bkkd_yjje = case bill.id when given.id then 0 else bill.bkkd_yjje + given.bkkd_yjje end, "
        "bkkd_ydyj = case bill.id when given.id then 0 else bill.bkkd_ydyj + given.bkkd_ydyj end "
        "from c_bkkd given where given.bkkd_bh = $1 and bill.bkkd_bh in ($1, $2) "
        "and bill.bkkd_sfzd = 1",
        from, to);
    if (moved < 2) throw Error("该账单已经结账或取消，不能进行操作！");
    // Receipts must follow the amount: one of 50 in another way, left behind, would make cash −50
    // on the emptied bill.
    change.Execute("update c_skjl set skjl_djbh = $2 where skjl_djbh = $1 and skjl_lx = $3", from, to,
                   MoneySource::Prepayment);
}

Money Prepayment::Total() const { return std::accumulate(ways.begin(), ways.end(), Money{}); }

QString Prepayment::Text(Sql &sql) const
{
    const QString total = Total().Text() + "元";
    return By(Tender::Cash) == Total() ? total : total + "（" + TextOfWays(ways, PaymentMethods::Names(sql)) + "）";
}

PaymentWays Prepayment::Offered(Sql &sql)
{
    PaymentWays ways = PaymentMethods::Offered(sql, PaymentScope::Deposit);
    std::erase_if(ways, [](const PaymentWay &way) { return way.tender == Tender::StoredValue; });
    return ways;
}

QString TextOfWays(const std::array<Money, 6> &ways, const QStringList &names)
{
    // `names` is indexed by the number of the way, so it must reach the highest way that has an
    // amount.
    QStringList parts;
    for (size_t way = 0; way < ways.size(); ++way)
        if (ways[way] != Money{}) parts << names[qsizetype(way)] + ways[way].Text() + "元";
    return parts.join("、");
}
