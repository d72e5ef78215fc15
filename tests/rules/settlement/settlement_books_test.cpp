/*
 * Plays random but repeatable business through the till and checks that the books still agree.
 * Serve seats guests, orders dishes and takes goods from stock; SettleAnyhow loads the bill, tries
 * some discounts, cards and payments on it, pays the rest in cash and commits. One test only
 * settles, the other also repays, reverses and deletes settlements, with ExpectBooksAgree in
 * between. The draws come from one generator, so each step depends on those before it.
 */
#include "rules/accounts/repayment_record.h"
#include "rules/accounts/repayments.h"
#include "rules/settlement/any_discount.h"
#include "rules/tables/open_bills.h"
#include "tests/rules/settlement/settlement_test.h"
#include "tests/support/books.h"
#include "tests/support/questions.h"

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
        // Each member gets 18 records: three dishes, two kinds, three of each. The 9.5 isn't
        // whole, so that fractions are used up too, and only rice has 1 in hyjcjl_xcxs.
        dm.db.Execute(
            "insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl, hyjcjl_rq) "
            "select m_bh, cpxx_bh, kind, (cpxx_mc = '米饭')::integer, 9.5, to_char(localtimestamp, 'YYYY-MM-DD HH24:MI') "
            "from c_hygl, c_cpxx, generate_series(0, 1) kind, generate_series(1, 3) "
            "where cpxx_mc in ('啤酒', '香辣蟹', '米饭')");
        dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh, kc_cbj) select *, 17.0909 "
                      "from unnest('{1, 1, 2, 2}'::text[], '{102, 107, 102, 107}'::text[])");
        // Has to follow the rows written by hand above, so that they belong to the opening state.
        books.CarryForward();
        unitCosts = Value("select sum(kc_cbj) from s_kc");
    }

    // Gives 0 to count - 1, so count must not be 0. Each call uses up one number: a call added or
    // removed anywhere changes all that is drawn after it.
    int Pick(int count) { return int(random_() % unsigned(count)); }
    template <class Value> Value OneOf(std::initializer_list<Value> values)
    {
        return values.begin()[Pick(int(values.size()))];
    }
    // Half of the time all of it.
    // In whole fen, as a cashier types it.
    Money PartOf(Money whole)
    {
        // A unit is a hundredth of a fen, so 60.5 yuan are 605000 units or 6050 fen. Below one
        // fen, or if negative, the amount is returned as it is, which also keeps the modulo from
        // dividing by zero.
        const qint64 fen = whole.Units() / 100;
        return fen > 0 && Pick(2) ? Money::FromUnits(qint64(random_()) % fen * 100) : whole;
    }

    // Up to three tables, the second and third of them linked to the first.
    QString Serve(int round)
    {
        const QString first = QString::number(round * 10);
        std::vector<const char *> tables{"A1", "A2", "A3", "B1", "B2", "B3"};
        // Shuffling and then taking the first ones keeps a table from being seated twice in one
        // round.
        std::shuffle(tables.begin(), tables.end(), random_);
        const int count = 1 + Pick(3);
        for (int i = 0; i < count; ++i) {
            const QString bill = QString::number(round * 10 + i);
            Seat(bill, tables[size_t(i)], count > 1 ? first : QString());
            OpenBills(dm.db).SetPrepayment({.number = bill}, Money(OneOf({"0", "0", "50", "333.33"})));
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
            // Every quantity ordered above is at least 1, so what is left can't fall below 0. The
            // line for the return comes next and is tied to this one by id - 1, so no other line
            // may be inserted in between.
            dm.db.Execute(
                "update c_bkkdmx set bkkdmx_cphcsl = bkkdmx_cphcsl - 1 where id = (select max(id) from c_bkkdmx)");
            Order(bill, dish, "-1", price, 1);
            dm.db.Execute("update c_bkkdmx set bkkdmx_tcmid = id - 1 where id = (select max(id) from c_bkkdmx)");
        }
        // If the bill already lists these goods, the insert does nothing and returns no row, and
        // the stock isn't lowered either. That way stock and bill always move by the same
        // quantity.
        dm.db.Execute(
            "with used as (insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, "
            "bkkdwl_wlcbj) select $1, $2, kc_ckbh, kc_spbh, $5, kc_cbj from s_kc where kc_ckbh = $3 and kc_spbh = $4 "
            "on conflict do nothing returning *) "
            "update s_kc set kc_sl = kc_sl - bkkdwl_wlsl from used "
            "where (kc_ckbh, kc_spbh) = (bkkdwl_ckbh, bkkdwl_wlbh)",
            bill, OneOf({"bar", "kitchen"}), OneOf({"1", "2"}), OneOf({"102", "107"}), OneOf({"1", "0.3333"}));
    }

    void ChooseMember(Settlement &settlement)
    {
        const QString member = OneOf({"0000000001", "0000000002", "0000000003"});
        std::vector<CardItem> cards = CardItems(Packages(dm.db).Usable(member), settlement.Lines());
        // Pick stands first so that a number is drawn for each card, whether or not it can be
        // used.
        for (CardItem &card : cards) card.isTicked = Pick(2) && card.WhyNot().isEmpty();
        settlement.SelectMember(SettlementLoader(dm).Member(member), cards);
    }
    void Work(Settlement &settlement)
    {
        const SettlementSums &sums = settlement.Sums();
        switch (Pick(7)) {
        case 0: return settlement.ApplyDiscountPlan(OneOf({"88", "BEER"}));
        case 1: {
            AnyDiscount discount(settlement.Lines(), {});
            for (SettlementLine &line : discount.lines) line.isTicked = Pick(2);
            if (discount.HasTicks()) { EXPECT_EQ(discount.SetRate(Rate(OneOf({"0", "0.755", "0.9"}))), ""); }
            EXPECT_FALSE(discount.Accept());
            return settlement.Take(discount);
        }
        case 2: return ChooseMember(settlement);
        case 3:
            if (settlement.Member().IsWalkIn()) ChooseMember(settlement);
            return settlement.Charge({PartOf(sums.remaining), "月底"});
        // A new waiver replaces the former one, so what is already waived may be given again: with
        // 40 remaining and 10 waived, up to 50.
        case 4: return settlement.Waive({PartOf(sums.remaining + sums.waived), "店庆"}, "0001");
        case 5:
            if (settlement.Member().IsWalkIn()) ChooseMember(settlement);
            return settlement.Pay(Tender::StoredValue,
                                  {PartOf(std::min(sums.remaining, settlement.Member().balance)), ""});
        case 6:
            return settlement.Pay(OneOf({Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2}),
                                  {PartOf(sums.remaining), ""});
        }
    }

    void ExpectBooksAgree()
    {
        EXPECT_EQ(books.Disagreements(Books::Accounts | Books::Counters), "");
        EXPECT_EQ(Value("select count(*) from s_djxx where djxx_lx = 9 and (djxx_sfje, djxx_sl) <> "
                        "(select sum(djmx_zje), sum(djmx_zsl) from s_djmx where djmx_bh = djxx_bh)"),
                  "0");
        // Selling and reversing move quantities, never the unit cost: it stays at 4 times 17.0909.
        EXPECT_EQ(Value("select sum(kc_cbj) from s_kc"), unitCosts);
        EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_ctzt > 1"), "0");
    }

    QString SettleAnyhow(const QString &bill)
    {
        dm.printer.WriteFlag("five", "autoround", Pick(3) == 0);
        dm.printer.WriteFlag("five", "moneyround", Pick(3) == 0);
        Settlement settlement = Load(bill);
        for (int steps = Pick(8); steps > 0; --steps) Work(settlement);
        // Covers whatever the steps above left open, so that the commit has no reason to refuse.
        // The extra 3.5 or 100 makes the till give change.
        const Money cash = settlement.Sums().remaining + Money(OneOf({"0", "0", "3.5", "100"}));
        settlement.Pay(Tender::Cash, {cash, ""});
        handedOver += cash;
        EXPECT_EQ(Commit(settlement), "");
        return settlement.number;
    }
    // A part of what this member owes.
    void RepaySomething(const QString &member)
    {
        Repayments repayments(dm);
        Rows debts = repayments.QueryChargedBills({"2000", "3000", "", member});
        std::erase_if(debts, std::not_fn(Repayments::IsSettlement));
        if (debts.empty()) return;
        Repayment repayment = repayments.Begin(debts);
        // Each part is drawn from what the parts before it left, so together they stay within the
        // debt. Only the cash can exceed it, by the one fen that also keeps it from being 0.
        if (Pick(3) == 0) repayment.waiver.amount = PartOf(repayment.Owed());
        const Money balance = repayments.TaskOf(repayment, {Tender::StoredValue, ""}).cardBalance;
        if (Pick(3) == 0) repayment.By(Tender::StoredValue).amount = PartOf(std::min(repayment.Remaining(), balance));
        if (Pick(3) == 0) repayment.By(Tender::BankCard).amount = PartOf(repayment.Remaining());
        repayment.By(Tender::Cash).amount = PartOf(repayment.Remaining()) + Money("0.01");
        StoreRepayment(dm, repayment);
    }

    bool IsRepaid(const QString &number)
    {
        return Value("select count(*) from c_hyfkmx where hyfkmx_jzdbh = $1", number) != "0";
    }
    QString IsRepaidText(const QString &number)
    {
        return "结账单[" + number + "]的挂账已经回款" +
               Money(Value("select sum(hyfkmx_fkje + hyfkmx_mdje) from c_hyfkmx where hyfkmx_jzdbh = $1", number))
                   .Text() +
               "元，不能进行反结账或删除！";
    }

    Books books{dm.db};
    QString unitCosts;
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
    // handedOver includes the change, so kept cash and change are added up: 50 given on 46.5 are
    // 46.5 + 3.5.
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
            // Read before the attempt, because it decides what must happen: a repaid settlement is
            // refused without a question, while another one is reversed once the cashier has
            // confirmed.
            const bool isRepaid = IsRepaid(number);
            if (!isRepaid) prompts.Expect(ReversalQuestion(dm.db, number));
            ASSERT_EQ(RefusalOf([&] { SettledBills(dm).ReverseSettlement(number); }),
                      isRepaid ? IsRepaidText(number) : QString());
            ExpectBooksAgree();
            // The reversed bill is open again and has to be settled before the next round seats
            // guests at the same six tables.
            if (!isRepaid) SettleAnyhow(bill);
        }
        ExpectBooksAgree();
        if (Pick(3) == 0) {
            const Rows all = dm.db.Query("select bkjz_bh from c_bkjz order by id");
            // The list can't be empty, since this round's settlement either stayed or was made
            // anew. The choice may also fall on one from an earlier round.
            const QString doomed = all[size_t(Pick(int(all.size())))].Text("bkjz_bh");
            const bool isRepaid = IsRepaid(doomed);
            ASSERT_EQ(RefusalOf([&] { SettledBills(dm).DeleteSettledBill(doomed); }),
                      isRepaid ? IsRepaidText(doomed) : QString());
            ExpectBooksAgree();
        }
        if (HasFailure()) FAIL() << "round " << round;
    }
    EXPECT_EQ(Value("select count(*) from c_hyfkmx where hyfkmx_jzdbh not in (select bkjz_bh from c_bkjz)"), "0");
    // Without a single repayment the refusals above would never have been tried.
    EXPECT_NE(Value("select count(*) from c_hyfkmx"), "0");
}
