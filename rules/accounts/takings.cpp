#include "rules/accounts/takings.h"

namespace {

const QString bills = "结账收款", topUps = "会员充值", deposits = "宾客押金";
const QStringList tenderNames = {"现金", "储值卡", "银行卡", "代金券", "其它付款1", "其它付款2"}; // in the order of Tender

// Every payment of the house, a row for each tender. `yjje` is the part of `fkje` that was a deposit.
const QString payments =
    "(select '结账收款'::text as lx, bkjz_bh as bh, bkjz_jzrq as rq, bkjz_czy as czy, bkjz_hybh as hybh, tender.* from c_bkjz, lateral (values "
    "('现金'::citext, bkjz_xjfk + bkjz_yjje, bkjz_yjje, bkjz_jzbz), ('储值卡', bkjz_czkfk, 0, bkjz_czkfkbz), "
    "('银行卡', bkjz_yhkfk, 0, bkjz_yhkfkbz), ('代金券', bkjz_djqfk, 0, bkjz_djqfkbz), "
    "('其它付款1', bkjz_qtfk1, 0, bkjz_qtfk1bz), ('其它付款2', bkjz_qtfk2, 0, bkjz_qtfk2bz)) tender (mc, fkje, yjje, bz) "
    "union all select '结账收款', hyfk_bh, hyfk_fkrq, hyfk_czy, hyfk_hybh, tender.* from c_hyfk, lateral (values "
    "('现金'::citext, hyfk_xjfk, 0::numeric, hyfk_fkbz), ('储值卡', hyfk_czkfk, 0, hyfk_czkfkbz), "
    "('银行卡', hyfk_yhkfk, 0, hyfk_yhkfkbz), ('代金券', hyfk_djqfk, 0, hyfk_djqfkbz), "
    "('其它付款1', hyfk_qtfk1, 0, hyfk_qtfk1bz), ('其它付款2', hyfk_qtfk2, 0, hyfk_qtfk2bz)) tender "
    "union all select '宾客押金', bkkd_bh, bkkd_jdsj, bkkd_czy, bkkd_hybh, '现金', bkkd_yjje, bkkd_yjje, bkkd_bz from c_bkkd where bkkd_sfzd = 1 "
    "union all select '会员充值', hycz_bh, hycz_rq, hycz_czy, hycz_hybh, hycz_fkfs, hycz_czje, 0, hycz_bz from c_hyczjl) payments ";

Rows Select(Database &db, const QString &columns, const QString &joined, const QString &order, const TakingsFilter &filter)
{
    const QStringList kinds = {"", bills, topUps, deposits};
    return db.Query("select " + columns + " from " + payments + joined +
                        " where rq between $1 and $2 and fkje <> 0 and ($3::citext = '' or czy = $3) and ($4 = '' or lx = $4) "
                        "and ($5::citext = '' or mc = $5) " +
                        order,
                    filter.from, filter.to, filter.cashier, kinds[filter.kind], filter.tender);
}

} // namespace

Rows Takings::Receipts(const TakingsFilter &filter) const
{
    return Select(db_, "concat_ws(' ', lx, bh, mc) as id, bh, mc, lx, fkje, rq, czy, m_kh, bz", "left join c_hygl on m_bh = hybh",
                  "order by rq desc, bh desc, mc", filter);
}

Rows Takings::Summary(const TakingsFilter &filter) const
{
    return Select(db_, "mc, count(*) as cs, sum(fkje) as je, coalesce(nullif($3::citext, ''), '所有收款人') as czy", "",
                  "group by mc order by mc", filter);
}

ShiftTakings Takings::OfShift(const QString &cashier, const QString &after, const QString &until) const
{
    ShiftTakings takings;
    for (const Row &sum : db_.Query("select lx, mc, sum(fkje - yjje) as paid, sum(yjje) as deposits from " + payments +
                                        "where czy = $1 and rq > $2 and rq <= $3 group by lx, mc",
                                    cashier, after, until)) {
        const qsizetype tender = tenderNames.indexOf(sum.Text("mc"));
        const Tender last = sum.Text("lx") == topUps ? Tender::Voucher : Tender::Other2; // top-ups in other ways count nowhere
        if (tender >= 0 && Tender(tender) <= last) takings.tenders[size_t(tender)] += sum.Amount("paid");
        takings.deposits += sum.Amount("deposits");
    }
    const Row settled = *db_.First("select sum(bkjz_fpje) as invoiced, sum(bkjz_zqje) as handed, sum(bkjz_gzje) as charged from c_bkjz "
                                   "where bkjz_czy = $1 and bkjz_jzrq > $2 and bkjz_jzrq <= $3",
                                   cashier, after, until);
    takings.invoiced = settled.Amount("invoiced");
    takings.vouchersHanded = settled.Amount("handed");
    takings.charged = settled.Amount("charged");
    return takings;
}
