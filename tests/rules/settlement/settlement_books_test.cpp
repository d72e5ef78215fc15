#include "rules/accounts/repayment_record.h"
#include "rules/accounts/repayments.h"
#include "rules/settlement/any_discount.h"
#include "tests/rules/settlement/settlement_test.h"

#include <random>

namespace {

// Bills of every kind, settled in every way that a cashier can think of: the same ones on each run.
class SettlementBooksTest : public SettlementTest {
protected:
    SettlementBooksTest()
    {
        Plan("88", "0.88");
        Plan("BEER", "1.2");
        Rule("BEER", 2, Dish("啤酒"), "0.5", "100");
        dm.db.Execute("update c_hygl set m_knje = 3000");
        dm.db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl, hyjcjl_rq) "
                      "select m_bh, cpxx_bh, kind, (cpxx_mc = '米饭')::integer, 9.5, to_char(localtimestamp, 'YYYY-MM-DD HH24:MI') "
                      "from c_hygl, c_cpxx, generate_series(0, 1) kind, generate_series(1, 3) where cpxx_mc in ('啤酒', '香辣蟹', '米饭')");
        dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh) select * from unnest('{1, 1, 2, 2}'::text[], '{102, 107, 102, 107}'::text[])");
        dm.db.Execute("create temp table deleted_use (like c_bkkdwl)");
        for (const char *table : {"c_hygl", "c_hyjcjl", "s_kc"})
            dm.db.Execute(QString("create temp table %1_before as select * from %1").arg(table));
    }

    int Pick(int count) { return int(random_() % unsigned(count)); }
    template <class Value> Value OneOf(std::initializer_list<Value> values) { return values.begin()[Pick(int(values.size()))]; }
    // Half of the time all of it.
    Money PartOf(Money whole) { return whole > Money{} && Pick(2) ? Money::FromUnits(qint64(random_()) % whole.Units()) : whole; }

    // Up to three tables, the second and third of them linked to the first.
    QString Serve(int round)
    {
        const QString first = QString::number(round * 10);
        std::vector<const char *> tables{"A1", "A2", "A3", "B1", "B2", "B3"};
        std::shuffle(tables.begin(), tables.end(), random_);
        const int count = 1 + Pick(3);
        for (int i = 0; i < count; ++i) {
            const QString bill = QString::number(round * 10 + i);
            Seat(bill, tables[size_t(i)], count > 1 ? first : QString());
            dm.db.Execute("update c_bkkd set bkkd_yjje = $2 where bkkd_bh = $1", bill, OneOf({"0", "0", "50", "333.33"}));
            for (int dishes = 1 + Pick(5); dishes > 0; --dishes) OrderSomething(bill);
        }
        return first;
    }
    void OrderSomething(const QString &bill)
    {
        const char *dish = OneOf({"啤酒", "红烧肉", "米饭", "香辣蟹"}), *price = OneOf({"", "19.9", "17.2391"});
        const bool isGift = Pick(6) == 0;
        Order(bill, dish, OneOf({"1", "2", "3", "1.5", "2.3333"}), price, isGift ? 2 : 0);
        if (!isGift && Pick(4) == 0) { // one portion comes back
            dm.db.Execute("update c_bkkdmx set bkkdmx_cphcsl = bkkdmx_cphcsl - 1 where id = (select max(id) from c_bkkdmx)");
            Order(bill, dish, "-1", price, 1);
            dm.db.Execute("update c_bkkdmx set bkkdmx_tcmid = id - 1 where id = (select max(id) from c_bkkdmx)");
        }
        dm.db.Execute(
            "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, bkkdwl_wlcbj) values ($1, $2, $3, $4, $5, $6) on conflict do nothing",
            bill, OneOf({"bar", "kitchen"}), OneOf({"1", "2"}), OneOf({"102", "107"}), OneOf({"1", "0.3333"}), OneOf({"4", "17.0909"}));
    }

    void ChooseMember(Settlement &settlement)
    {
        const QString member = OneOf({"0000000001", "0000000002", "0000000003"});
        std::vector<CardItem> cards = CardItems(Packages(dm.db).Usable(member), settlement.Lines());
        for (CardItem &card : cards) card.isselect = Pick(2) && card.WhyNot().isEmpty();
        settlement.SelectMember(SettlementLoader(dm).Member(member), cards);
    }
    void Work(Settlement &settlement)
    {
        const SettlementSums &sums = settlement.Sums();
        switch (Pick(7)) {
        case 0: return settlement.ApplyDiscountPlan(OneOf({"88", "BEER"}));
        case 1: {
            AnyDiscount discount(settlement.Lines(), {});
            for (SettlementLine &line : discount.lines) line.isselect = Pick(2);
            if (discount.HasTicks()) { EXPECT_EQ(discount.SetRate(Money(OneOf({"0", "0.755", "0.9"}))), ""); }
            EXPECT_FALSE(discount.Accept());
            return settlement.Take(discount);
        }
        case 2: return ChooseMember(settlement);
        case 3:
            if (settlement.Member().IsWalkIn()) ChooseMember(settlement);
            return settlement.Charge({PartOf(sums.remaining), "月底"});
        case 4: return settlement.Waive({PartOf(sums.remaining + sums.waived), "店庆"}, "0001");
        case 5:
            if (settlement.Member().IsWalkIn()) ChooseMember(settlement);
            return settlement.Pay(Tender::StoredValue, {PartOf(std::min(sums.remaining, settlement.Member().m_knje)), ""});
        case 6:
            return settlement.Pay(OneOf({Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2}), {PartOf(sums.remaining), ""});
        }
    }

    // What the settlement says of its bills, beside the bills themselves.
    void CompareWithBills(const QString &number)
    {
        const Row stored = *dm.db.First("select * from c_bkjz where bkjz_bh = $1", number);
        Money gross, net, covered, deposits, fees, makeUps;
        for (const Row &bill : dm.db.Query("select * from c_bkkd where bkkd_jzdbh = $1", number)) {
            deposits += bill.Amount("bkkd_yjje");
            for (const auto &[added, rate, sum] :
                 {std::tuple{"bkkd_fwf", "bkkd_fwfdzl", &fees}, {"bkkd_zdxfbzje", "bkkd_zdxfbzdzl", &makeUps}}) {
                gross += bill.Amount(added);
                *sum += bill.Amount(added).Times(bill.Amount(rate));
            }
        }
        for (const Row &line :
             dm.db.Query("select c_bkkdmx.* from c_bkkdmx join c_bkkd on bkkd_bh = bkkdmx_bh where bkkd_jzdbh = $1", number)) {
            const Money price = line.Amount("bkkdmx_cpdj"), quantity = line.Amount("bkkdmx_cpsl"), amount = line.Amount("bkkdmx_cpzje");
            EXPECT_EQ(amount, line.Int("bkkdmx_cpywzt") == 2 ? Money{} : price.Times(quantity, line.Amount("bkkdmx_cpdzl")));
            gross += price.Times(quantity);
            net += amount;
            covered += line.Amount("bkkdmx_hykkcje");
        }
        for (const auto &[column, sum] : {std::pair{"bkjz_xfzje", gross},
                                          {"bkjz_zkyhje", gross - net - fees - makeUps},
                                          {"bkjz_cskcje", covered},
                                          {"bkjz_yjje", deposits},
                                          {"bkjz_fwfzje", fees},
                                          {"bkjz_zdxfbzje", makeUps}})
            EXPECT_EQ(stored.Amount(column), sum) << column;
    }
    // The rows for which something doesn't agree.
    std::string Wrong(const QString &key, const QString &rows, const QString &agrees)
    {
        return Value("select string_agg(" + key + "::text, ' ') from " + rows + " where (" + agrees + ") is not true").toStdString();
    }

    void ExpectBooksAgree()
    {
        EXPECT_EQ(Wrong("bkjz_bh", "c_bkjz",
                        "bkjz_yhzje = bkjz_zkyhje + bkjz_mdyhje + bkjz_mlyhje and bkjz_ysje = bkjz_xfzje - bkjz_yjje - bkjz_yhzje "
                        "and bkjz_ssje = bkjz_ysje - bkjz_gzje - bkjz_cskcje "
                        "and bkjz_ssje = bkjz_xjfk + bkjz_czkfk + bkjz_yhkfk + bkjz_djqfk + bkjz_qtfk1 + bkjz_qtfk2 + bkjz_hkje "
                        "and bkjz_hkje = (select coalesce(sum(hyfkmx_fkje), 0) from c_hyfkmx where hyfkmx_jzdbh = bkjz_bh)"),
                  "");
        EXPECT_EQ(Wrong("bkjz_bh", "c_bkjz", "bkjz_ssje >= -bkjz_yjje and least(bkjz_zlje, bkjz_gzje, bkjz_mdyhje, bkjz_cskcje) >= 0"), "")
            << "nothing is paid out that never came in";
        EXPECT_EQ(Wrong("hyfk_bh", "c_hyfk",
                        "hyfk_fkzje = hyfk_xjfk + hyfk_czkfk + hyfk_yhkfk and (hyfk_fkzje, hyfk_mdje, hyfk_bcjf) = "
                        "(select sum(hyfkmx_fkje), sum(hyfkmx_mdje), sum(hyfkmx_hybcjf) from c_hyfkmx where hyfkmx_bh = hyfk_bh)"),
                  "");
        EXPECT_EQ(
            Wrong(
                "now.m_bh",
                "c_hygl now join c_hygl_before old using (id) left join (select member, sum(paid) as paid, sum(spent) as spent, "
                "sum(earned) as earned from (select bkjz_hybh, bkjz_czkfk, bkjz_ssje + bkjz_cskcje, bkjz_hybcjf from c_bkjz union all "
                "select hyfk_hybh, hyfk_czkfk, 0, hyfk_bcjf from c_hyfk) booked (member, paid, spent, earned) group by 1) sums on member = now.m_bh",
                "now.m_knje = old.m_knje - coalesce(paid, 0) and now.m_knje >= 0 and now.m_xfje = old.m_xfje + coalesce(spent, 0) "
                "and now.m_jf = old.m_jf + coalesce(earned, 0)"),
            "");
        EXPECT_EQ(Wrong("cards", // by member, dish and kind
                        "(select hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx, sum(old.hyjcjl_xcxssl - now.hyjcjl_xcxssl) as used from c_hyjcjl now "
                        "join c_hyjcjl_before old using (id, hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx) group by 1, 2, 3) cards",
                        "used = (select coalesce(sum(bkkdmx_hykkcsl), 0) from c_bkkdmx join c_bkkd on bkkd_bh = bkkdmx_bh "
                        "where bkkd_hybh = hyjcjl_hybh and bkkdmx_cpbh = hyjcjl_cpbh and bkkdmx_hykkclx = hyjcjl_lx + 1)"),
                  "");
        const QString
            used = "select bkkd_jzdbh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, bkkdwl_wlcbj from c_bkkdwl "
                   "left join c_bkkd on bkkd_bh = bkkdwl_bh where bkkd_sfzd is distinct from 1",
            documented =
                "select djxx_jzdbh, djxx_ywdwbh, djmx_ckbh, djmx_spbh, djmx_zsl, djmx_cb from s_djmx join s_djxx on djxx_bh = djmx_bh "
                "where djxx_lx = 9";
        EXPECT_EQ(Value("select count(*) from ((" + used + " except all " + documented + ") union all (" + documented + " except all " +
                        used + ")) odd"),
                  "0");
        EXPECT_EQ(
            Wrong(
                "djxx_bh", "s_djxx",
                "djxx_lx <> 9 or (djxx_yfje, djxx_sfje, djxx_sl) = (select sum(djmx_zje), sum(djmx_zje), sum(djmx_zsl) from s_djmx where djmx_bh = djxx_bh)"),
            "");
        EXPECT_EQ(
            Wrong(
                "id", "s_kc join s_kc_before old using (id, kc_ckbh, kc_spbh, kc_cbj)",
                "s_kc.kc_sl = old.kc_sl + (select coalesce(sum(bkkdwl_wlsl), 0) from deleted_use where (bkkdwl_ckbh, bkkdwl_wlbh) = (kc_ckbh, kc_spbh))"),
            "")
            << "ordering took it, only deleting gives it back";
        EXPECT_EQ(Wrong("ctxx_bh", "c_ctxx", "(ctxx_ctzt <> 0) = exists (select from c_bkkd where bkkd_ctbh = ctxx_bh and bkkd_sfzd = 1)"),
                  "");
        EXPECT_EQ(Wrong("c_bkkdmx.id", "c_bkkdmx left join c_bkkd on bkkd_bh = bkkdmx_bh left join c_bkjz on bkjz_bh = bkkd_jzdbh",
                        "(bkkd_sfzd = 1) = (bkjz_bh is null)"),
                  "");
    }

    QString SettleAnyhow(const QString &bill)
    {
        dm.printer.WriteFlag("five", "autoround", Pick(3) == 0);
        dm.printer.WriteFlag("five", "moneyround", Pick(3) == 0);
        Settlement settlement = Load(bill);
        for (int steps = Pick(8); steps > 0; --steps) Work(settlement);
        const Money cash = settlement.Sums().remaining + Money(OneOf({"0", "0", "3.5", "100"}));
        settlement.Pay(Tender::Cash, {cash, ""});
        handedOver += cash;
        EXPECT_EQ(Commit(settlement), SettlementEnd::Settled);
        CompareWithBills(settlement.number);
        return settlement.number;
    }
    // A part of what this member owes.
    void RepaySomething(const QString &member)
    {
        Repayments repayments(dm);
        Rows debts = repayments.QueryChargedBills({"2000", "3000", "", member});
        std::erase_if(debts, std::not_fn(Repayments::IsSettlement));
        if (debts.empty()) return;
        Repayment repayment = *repayments.Begin(debts);
        if (Pick(3) == 0) repayment.waiver.amount = PartOf(repayment.Owed());
        const Money balance = repayments.TaskOf(repayment, Tender::StoredValue).cardBalance;
        if (Pick(3) == 0) repayment.By(Tender::StoredValue).amount = PartOf(std::min(repayment.Remaining(), balance));
        if (Pick(3) == 0) repayment.By(Tender::BankCard).amount = PartOf(repayment.Remaining());
        repayment.By(Tender::Cash).amount = PartOf(repayment.Remaining()) + Money("0.01");
        StoreRepayment(dm, repayment);
    }

    Money handedOver;

private:
    std::mt19937 random_{2024};
};

} // namespace

TEST_F(SettlementBooksTest, AgreeWhateverTheCashierDoes)
{
    for (int round = 1; round <= 60; ++round) {
        SettleAnyhow(Serve(round));
        if (HasFailure()) FAIL() << "settlement " << round;
    }
    ExpectBooksAgree();
    EXPECT_EQ(Value("select sum(bkjz_xjfk + bkjz_zlje) from c_bkjz"), handedOver.Exact()) << "the drawer";
    EXPECT_EQ(Value("select sum(bkkd_sfzd) from c_bkkd"), "0");
}

TEST_F(SettlementBooksTest, AgreeAfterEachReversalRepaymentAndDeletion)
{
    for (int round = 1; round <= 50; ++round) {
        const QString bill = Serve(round);
        const QString number = SettleAnyhow(bill);
        for (int repayments = Pick(3); repayments > 0; --repayments) {
            RepaySomething(Value("select bkjz_hybh from c_bkjz where bkjz_bh = $1", number));
            ExpectBooksAgree();
        }
        if (Pick(2)) {
            prompts.Expect("确定对账单[" + number + "]进行反结账吗？");
            ASSERT_TRUE(SettledBills(dm).ReverseSettlement(number));
            ExpectBooksAgree();
            SettleAnyhow(bill);
        }
        ExpectBooksAgree();
        if (Pick(3) == 0) {
            const Rows all = dm.db.Query("select bkjz_bh from c_bkjz order by id");
            const QString doomed = all[size_t(Pick(int(all.size())))].Text("bkjz_bh");
            dm.db.Execute(
                "insert into deleted_use select c_bkkdwl.* from c_bkkdwl join c_bkkd on bkkd_bh = bkkdwl_bh where bkkd_jzdbh = $1", doomed);
            ASSERT_TRUE(SettledBills(dm).DeleteSettledBill(doomed));
            ExpectBooksAgree();
        }
        if (HasFailure()) FAIL() << "round " << round;
    }
    EXPECT_NE(Value("select count(*) from c_hyfkmx where hyfkmx_jzdbh = ''"), "0") << "some repaid bill was taken back";
}
