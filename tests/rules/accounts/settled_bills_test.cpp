/*
 * Lists settled bills, takes them back and deletes them, and checks what each of these does to
 * tables, stock, members, takings and log. Most tests settle a bill through the fixture, change a
 * column by hand to reach a special state, and then expect either a refusal with its exact text or
 * the rows as they should be afterwards. Reversal asks first, so its question is announced before
 * the call; deletion through SettledBills doesn't ask. The last test lets two connections work on
 * the same bill at once.
 */
#include "core/rights.h"
#include "core/table_lock.h"
#include "rules/accounts/data_clearing.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/settlement/discount_plans.h"
#include "rules/tables/open_bills.h"
#include "tests/rules/accounts/accounts_test.h"
#include "tests/support/refusal.h"

#include <gmock/gmock.h>

#include <future>

namespace {

class SettledBillsTest : public AccountsTest {
protected:
    // Gives the table names of the bills found, in the order of the list, so one string checks
    // both choice and order.
    std::string Listed(const BillFilter &filter, Debt debt = Debt::Any)
    {
        return TextsOf(bills.QueryBills(filter, debt), "bkjz_ctmclb").join(' ').toStdString();
    }
    // The clock is shared by the whole process, so the sum of all steps is taken back or the next
    // test would begin in the future.
    ~SettledBillsTest() override { HouseClock::PutForward(-forward_); }
    // Moves only forward. From 23:58 to 00:00:01 secsTo gives -86279, and with a day of 86400
    // added the step is 121 seconds. If the clock already shows the time, it goes on by a whole
    // day.
    void GoTo(QTime time) // the next time that the clock shows it
    {
        const int seconds = Now().time().secsTo(time);
        const std::chrono::seconds step(seconds > 0 ? seconds : seconds + 24 * 60 * 60);
        HouseClock::PutForward(step);
        forward_ += step;
    }
    static QString Gone(const QString &number) { return "结账单[" + number + "]已经被其他操作员反结账或删除！"; }

    SettledBills bills{dm};

private:
    std::chrono::seconds forward_{0};
};

} // namespace

TEST_F(SettledBillsTest, ListFollowsItsFilters)
{
    Settle("A1", "10");
    Settle("A2", "20", mrZhao);
    Settle("A3", "30");
    // Dates each bill by the digit of its table, so A1 gets 2026-05-01 and A3 2026-05-03, both at
    // 12:00. The remark gets a percent sign for the searches below.
    dm.db.Execute(
        "update c_bkjz set bkjz_jzrq = '2026-05-0' || right(bkjz_ctmclb, 1) || ' 12:00', bkjz_jzbz = '九折%' || id");
    const QString from = anyTime.from, to = anyTime.to;
    EXPECT_EQ(Listed(anyTime), "A3 A2 A1");
    // Starts a minute after A1 and ends exactly at A3, which is still included.
    EXPECT_EQ(Listed({"2026-05-01 12:01", "2026-05-03 12:00"}), "A3 A2");
    EXPECT_EQ(Listed(anyTime, Debt::Owing), "A2");
    EXPECT_EQ(Listed(anyTime, Debt::None), "A3 A1");
    EXPECT_EQ(Listed({from, to, "", "000000"}), "A3 A1");
    // Spaces around the text and its case don't matter.
    EXPECT_EQ(Listed({from, to, " a1 "}), "A1");
    EXPECT_EQ(Listed({from, to, "%3"}), "A3");
    // In SQL's like, an underscore stands for any character and would find all three bills. None
    // is found, so what is typed is searched for as it stands.
    EXPECT_EQ(Listed({from, to, "_"}), "");
}

TEST_F(SettledBillsTest, DetailsHaveFeesAndMakeUps)
{
    const QString number = Settle("A1", "10");
    // A service fee of 20 at a rate of 0.5 becomes a line of 10, and the make-up of 7 a line of
    // its own.
    dm.db.Execute("update c_bkkd set bkkd_fwf = 20, bkkd_fwfdzl = 0.5, bkkd_zdxfbzje = 7");
    dm.db.Execute("update c_bkkdmx set bkkdmx_bz = '改做香辣蟹'");
    // A bill that is still open has no settlement yet. Its beer must show neither among the
    // details of the settled bill nor when the number is empty.
    Seat("open", "A2");
    Order("open", "啤酒", "1");
    QStringList lines;
    for (const Row &row : bills.Details(number))
        lines << row.Text("ctmc") + row.Text("cpmc") + row.Text("bz") + row.Amount("cpzje").Shortest();
    EXPECT_EQ(lines.join(' ').toStdString(), "A1红烧肉改做香辣蟹10 A1服务费用10 A1最低消费差额7");
    EXPECT_TRUE(bills.Details("").empty());
}

// Goes through the grounds for refusing a reversal on one and the same bill. No question is
// announced for them, so each refusal has to come before the guest's bill is asked about.
TEST_F(SettledBillsTest, ReversalIsRefused)
{
    const QString number = Settle("A1", "10");
    const QString taken = "当前结账单中的餐台[A1]处于占用状态。不能进行反结账！",
                  unfit = "当前结账单中的餐台[A1]处于不可供状态。不能进行反结账！";
    // Each case has the statement that spoils the bill, the one that undoes this, and the refusal
    // expected in between. Without the undoing, the next case would meet two grounds at once. The
    // date is spoilt by a 1 in front, which substr takes off again.
    const struct {
        QString spoil, mend, refusal;
    } cases[] = {
        {"update c_bkjz set bkjz_ctmclb = '吧台零售'", "update c_bkjz set bkjz_ctmclb = 'A1'",
         "由[吧台零售]产生的结账单，不能进行[反结账]操作！"},
        {"update c_bkjz set bkjz_jzrq = '1' || bkjz_jzrq", "update c_bkjz set bkjz_jzrq = substr(bkjz_jzrq, 2)",
         "只能对当天的结账单进行反结账。该结账单的结账日期不是今天！"},
        {"insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('new', 'A1', 'A1')",
         "delete from c_bkkd where bkkd_bh = 'new'", taken},
        // The name alone counts.
        {"insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zctxlh) values ('new', 'A1', 'A1', 2)",
         "delete from c_bkkd where bkkd_bh = 'new'", taken},
        {"update c_ctxx set ctxx_ctzt = 4", "update c_ctxx set ctxx_ctzt = 0", unfit},
        {"update c_ctxx set ctxx_bh = 'gone' where ctxx_bh = 'A1'",
         "update c_ctxx set ctxx_bh = 'A1' where ctxx_bh = 'gone'", unfit},
    };
    for (const auto &c : cases) {
        dm.db.Execute(c.spoil);
        EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }), c.refusal);
        dm.db.Execute(c.mend);
    }
    EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement("HK1"); }), "只能对宾客结账单进行反结账。该单据是回款单！");
    // Nothing stands in the way now, so the question comes; Cancel gives false rather than a
    // refusal.
    ExpectReversal(number, Answer::Cancel);
    EXPECT_FALSE(bills.ReverseSettlement(number));
    {
        // Held only to the end of this block, as another operator at the table would hold it.
        const auto lock = TableLock::Take("A1");
        EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }),
                  "当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。");
    }
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsCyqt.clear();
    EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }), "当前操作员不具备[反结账]的操作权限！");
    EXPECT_EQ(Value("select count(*) from c_bkjz"), "1");
}

// Breakfast begins at 6.
TEST_F(SettledBillsTest, AnEveningEndsInTheMorning)
{
    struct Case {
        QTime settled, reversed;
        bool isHandedOver;
        QString refusal;
    };
    const QString old = "只能对当天的结账单进行反结账。该结账单的结账日期不是今天！";
    int table = 0;
    // A bill of 23:58 can be reversed after midnight and one of noon until 05:59, but not after 6.
    // If the takings are handed over, the date counts instead: 23:58 is refused at 00:30, while
    // 00:10 is still allowed.
    for (const Case &c : {
             Case{{23, 58}, {0, 0, 1}, false, ""},
             Case{{12, 0}, {5, 59}, false, ""},
             Case{{23, 58}, {6, 0, 1}, false, old},
             Case{{23, 58}, {0, 30}, true, "该结账单不是今天的，收款也已经交班，不能进行反结账！"},
             Case{{0, 10}, {0, 30}, true, ""},
         }) {
        // The clock never goes back between cases, so each pair of times lies on later days than
        // the one before. A table of its own keeps a bill that was refused out of the way of the
        // next.
        GoTo(c.settled);
        const QString number = Settle("A" + QString::number(++table), "100");
        if (c.isHandedOver) dm.db.Execute("update c_skjl set skjl_jbid = 1 where skjl_djbh = $1", number);
        GoTo(c.reversed);
        if (c.refusal.isEmpty()) ExpectReversal(number);
        EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }), c.refusal)
            << c.reversed.toString().toStdString();
    }
    // Without breakfast the day begins with the next meal, at 10:30, so 10:29 still belongs to the
    // day before.
    dm.db.Execute("delete from c_jcsd where jcsd_kssj = '06:00'");
    const QDate day(2026, 5, 2);
    EXPECT_EQ(BusinessDay(dm.db, {day, {10, 29}}), day.addDays(-1));
    EXPECT_EQ(BusinessDay(dm.db, {day, {10, 30}}), day);
    // A meal that starts before 4 doesn't pull the beginning of the day with it: 3:59 is still the
    // day before, and 4:00 the new day.
    dm.db.Execute("update c_jcsd set jcsd_kssj = '03:59'");
    EXPECT_EQ(BusinessDay(dm.db, {day, {3, 59}}), day.addDays(-1));
    EXPECT_EQ(BusinessDay(dm.db, {day, {4, 0}}), day);
}

TEST_F(SettledBillsTest, ADirtyTableTakesItsGuestsBack)
{
    // With this flag a settled table goes to state 3 instead of being free at once. The reversal
    // has to accept that state and set the table to 1.
    dm.printer.WriteFlag("five", "viewdirtydesk", true);
    const QString number = Settle("A1", "10");
    const auto state = [this] { return Value("select ctxx_ctzt from c_ctxx where ctxx_mc = 'A1'"); };
    EXPECT_EQ(state(), "3");
    ExpectReversal(number);
    EXPECT_TRUE(bills.ReverseSettlement(number));
    EXPECT_EQ(state(), "1");
}

// A plan that was deleted after the settlement, and another one that draws its code.
TEST_F(SettledBillsTest, ABillDoesNotComeBackUnderAnotherPlan)
{
    // The code of a deleted plan is given out again, so a reopened bill that kept its code would
    // fall under the new plan. Of 100, the old plan left 95 and the new one would leave 30; the
    // bill has to come back at 100.
    DiscountPlans plans(dm.db);
    const QString code = plans.Save({.plan = {"", "九五折", Rate("0.95"), {}}});
    Seat("1", "A1");
    Order("1", "红烧肉", "1", "100");
    dm.db.Execute("delete from c_cdmx");
    // Set before the bill is loaded, so that the settlement is reckoned with the plan.
    dm.db.Execute("update c_bkkd set bkkd_yhfabh = $1", code);
    Settlement settlement = Load("1");
    PayCash(settlement, "95");
    ASSERT_EQ(Commit(settlement), "");
    plans.Remove(SeenRow::From(*dm.db.First("select * from c_yhfa where yhfa_bh = $1", code), "yhfa_bh"));
    // The whole test rests on the new plan getting the very same code.
    ASSERT_EQ(plans.Save({.plan = {"", "三折", Rate("0.3"), {}}}), code);
    ExpectReversal(settlement.number);
    ASSERT_TRUE(bills.ReverseSettlement(settlement.number));
    EXPECT_EQ(Load("1").Sums().due, Money("100"));
}

// Of 8600, 600 were paid ahead by bank card and 8000 in cash at the settlement. The warning names
// both, as both leave the shift's takings.
TEST_F(SettledBillsTest, WhoDeletesReadsWhatLeavesHisDrawer)
{
    Seat("KD9", "A9");
    Order("KD9", "红烧肉", "1", "8600");
    dm.db.Execute("delete from c_cdmx");
    OpenBills(dm.db).SetPrepayment({.number = "KD9"}, Money("600"), Tender::BankCard);
    Settlement settlement = Load("KD9");
    PayCash(settlement, "8000");
    ASSERT_EQ(Commit(settlement), "");
    const QString paid = "该账单已收款：现金8000.00元、银行卡600.00元。删除后，将从您当班的收款中扣除。<br>";
    EXPECT_EQ(bills.PaidAndOwed(settlement.number), paid);
    // Cancelled, so the bill is still there when it is asked about again below.
    prompts.Expect("清除账单：" + settlement.number + "<br>" + paid + "确定要进行数据清理吗？", Answer::Cancel);
    DataClearing(dm).Run({.ticked = {Clearing::OneBill}, .bill = settlement.number});
    // The warning is drawn from the takings, so without them it is empty.
    dm.db.Execute("delete from c_skjl");
    EXPECT_EQ(bills.PaidAndOwed(settlement.number), "");
}

// The dish of 115 less the waiver of 15 leaves the 100 charged. The gift adds nothing to the sum,
// and the beer and its return cancel out, yet the log has to name them: 2 times 137 is 274, and 2
// times 8 is 16.
TEST_F(SettledBillsTest, WhatWasNeverPaidIsNamedTooWhenABillIsDeleted)
{
    Seat("KD9", "A9");
    Order("KD9", "红烧肉", "1", "115");
    Order("KD9", "香辣蟹", "2", "137", int(LineKind::Gift));
    Order("KD9", "啤酒", "2", "8");
    Order("KD9", "啤酒", "-2", "8", int(LineKind::Return));
    dm.db.Execute("delete from c_cdmx");
    Settlement settlement = Load("KD9");
    settlement.SelectMember(SettlementLoader(dm).Member(mrZhao));
    settlement.Waive({Money("15"), "老顾客"}, "0001");
    settlement.Charge({Money("100"), ""});
    ASSERT_EQ(Commit(settlement), "");
    // Set by hand, as nothing in this settlement was paid with such a card.
    dm.db.Execute("update c_bkjz set bkjz_cskcje = 4");
    // No money came in, so only the debt is spoken of.
    EXPECT_EQ(bills.PaidAndOwed(settlement.number), "该账单还挂账100.00元。删除后，不能再收取。<br>");
    bills.DeleteSettledBill(settlement.number);
    EXPECT_THAT(Value("select xtrz_nr from c_xtrz where xtrz_lx = '删除账单'").toStdString(),
                testing::HasSubstr("实收：0.00元，收银员：admin，挂账：100.00元，优惠：15.00元，赠菜：274.00元，"
                                   "退菜：16.00元，计次计时卡抵扣：4.00元"));
}

TEST_F(SettledBillsTest, ReversalReopensAtFullPriceAndGiftsStayFree)
{
    Plan("half", "0.5");
    Seat("1", "A9"); // a shared table takes its guests back in any state
    // Half a portion at 68.0001 comes to 34, and the plan halves this to 17. After the reversal
    // the line has rate 1, its exact price and 34 again, while the gift keeps its price of 8 and
    // an amount of 0.
    Order("1", "清蒸鲈鱼", "0.5", "68.0001");
    Order("1", "啤酒", "2", "8", 2);
    Settlement settlement = Load("1");
    settlement.ApplyDiscountPlan("half");
    PayCash(settlement, "100");
    Commit(settlement);
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3");
    dm.db.Execute("update c_bkkd set bkkd_bz = '花生过敏'"); // from the opening

    ExpectReversal(settlement.number);
    EXPECT_TRUE(bills.ReverseSettlement(settlement.number));
    EXPECT_EQ(Numbers("bkkdmx_cpdzl, bkkdmx_cpdzdj, bkkdmx_cpzje", "c_bkkdmx"), "1 68.0001 34, 1 8 0");
    // concat passes over nulls, so a column that was emptied leaves no trace in the string. The 1
    // before the remark is the state of the table; the remark itself has to survive settlement and
    // reversal.
    EXPECT_EQ(Value("select concat(bkkd_sfzd, bkkd_jzdbh, bkkd_hybh, bkkd_jzsj, ctxx_ctzt, bkkd_bz) from c_bkkd "
                    "join c_ctxx on ctxx_bh = bkkd_ctbh"),
              "11花生过敏");
    // The 100 handed over isn't what was received: after change it is 17.00.
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '反结账'"),
              "账单：" + settlement.number + "进行反结账操作，餐台：A9，实收：17.00元，收银员：admin");
}

TEST_F(SettledBillsTest, WhatWasRepaidIsNeitherReversedNorDeleted)
{
    const QString number = Settle("A1", "100", mrZhao);
    Repayment repayment = AllDebts();
    // Less than half of the debt is enough to bar both reversal and deletion, since either would
    // leave the repayment without its bill.
    repayment.By(Tender::Cash).amount = Money("40");
    prompts.Expect(
        "会员[赵先生]欠款100.00元，本次回款40.00元。<br>回款总金额少于欠款总金额。<br>确定继续对欠款单据进行部分回款吗？");
    Repayments(dm).CommitRepayment(repayment);

    const QString refusal = "结账单[" + number + "]的挂账已经回款40.00元，不能进行反结账或删除！";
    EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }), refusal);
    EXPECT_EQ(RefusalOf([&] { bills.DeleteSettledBill(number); }), refusal);
    EXPECT_EQ(Account(mrZhao), "0 40 85");
}

TEST_F(SettledBillsTest, GuestsDontPayTwiceWhatACardPaidThatIsGone)
{
    const QString number = Settle("A1", "100");
    // Leads to no member any more, so there is no card to give anything back to.
    dm.db.Execute("update c_bkjz set bkjz_hybh = 'gone'");
    // The second script sets the 60 back to 0, so that this time the refusal can come only from
    // the line paid by count.
    for (const char *used : {"update c_bkjz set bkjz_czkfk = 60",
                             "update c_bkjz set bkjz_czkfk = 0; update c_bkkdmx set bkkdmx_hykkclx = 1"}) {
        dm.db.ExecuteScript(used);
        ExpectReversal(number);
        EXPECT_EQ(RefusalOf([&] { bills.ReverseSettlement(number); }),
                  "会员已经被删除，从卡上扣除的金额和次数无法退回，不能进行反结账！");
    }
    // Deleting is allowed for the very bill that couldn't be reversed; an exception here would
    // fail the test.
    bills.DeleteSettledBill(number);
}

// A bill marked as known yields a record that takes its 45 points back with -45. For the unmarked
// one no record may be written.
TEST_F(SettledBillsTest, HeadOfficeHearsOfAReversalWhenItKnowsTheBill)
{
    for (const auto &[table, isKnown, told] : {std::tuple("A1", 0, ""), std::tuple("A2", 1, "0 -45")}) {
        const QString number = Settle(table, "100", mrZhao);
        dm.db.Execute("update c_bkjz set bkjz_fdzt = $1, bkjz_hybcjf = 45 where bkjz_bh = $2", isKnown, number);
        ExpectReversal(number);
        EXPECT_TRUE(bills.ReverseSettlement(number));
        EXPECT_EQ(Numbers("hybd_xfje, hybd_jf", "c_hybd"), told);
    }
}

TEST_F(SettledBillsTest, DeletingNeedsTheRightAndLeavesATrace)
{
    const QString number = Settle("A1", "100");
    dm.db.Execute("update c_bkjz set bkjz_yjje = 30, bkjz_ysje = 70, bkjz_ssje = 70"); // 30 were prepaid
    const Row listed = bills.QueryBills(anyTime).front();
    // The stored sums leave out what was paid ahead, and the list adds it again: 70 and 30 make
    // 100.
    EXPECT_EQ(listed.Amount("ysje").Text() + " " + listed.Amount("ssje").Text(), "100.00 100.00");
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsCyqt.clear();
    // Deletion hangs on the same right as reversal, which the message names.
    EXPECT_EQ(RefusalOf([&] { bills.DeleteSettledBill(number); }), "当前操作员不具备[反结账]的操作权限！");

    dm.login.OperatorRightsGroup = superGroup;
    bills.DeleteSettledBill(number);
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '删除账单'"),
              "删除结账单：" + number + "，餐台：A1，实收：100.00元，收银员：" + dm.login.OperatorName);
}

TEST_F(SettledBillsTest, DeletedReturnTakesItsGoodsOutAgain)
{
    const QString number = Settle("A1", "10", msSun);
    // Makes the bill a return from years ago: deletion, unlike reversal, isn't limited to today.
    // The 10 in its card column must not be credited, so her balance stays at 200.
    dm.db.Execute("update c_bkjz set bkjz_djlx = 1, bkjz_czkfk = 10, bkjz_jzrq = '2020-01-01 12:00'");
    dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh, kc_sl, kc_cbj) values ('bar', 'wine', 5, 3)");
    // Ties the stock document to the bill. It had brought 2 in, so deletion brings the 5 down to 3
    // and leaves the cost alone.
    dm.db.Execute("insert into s_djxx (djxx_bh, djxx_lx, djxx_jzdbh) values ('RK1', 2, $1)", number);
    dm.db.Execute(
        "insert into s_djmx (djmx_bh, djmx_lx, djmx_ckbh, djmx_spbh, djmx_zsl) values ('RK1', 2, 'bar', 'wine', 2)");
    bills.DeleteSettledBill(number);
    EXPECT_EQ(Numbers("kc_sl, kc_cbj", "s_kc where kc_ckbh = 'bar'"), "3 3");
    EXPECT_EQ(Account(msSun), "200 0 0");
}

// Guests hold receipts with these numbers.
TEST_F(SettledBillsTest, NumberOfASettlementThatWasTakenBackIsNotGivenOutAgain)
{
    const QString deleted = Settle("A1", "10");
    // The id tells one row from another. Deleting with number and id of a bill that is gone is
    // refused, even after further settlements.
    const qint64 seen = bills.QueryBills(anyTime).front().Id();
    bills.DeleteSettledBill(deleted);
    const QString reversed = Settle("A2", "20");
    EXPECT_GT(reversed, deleted);
    ExpectReversal(reversed);
    EXPECT_TRUE(bills.ReverseSettlement(reversed));
    // The reversed number was the highest so far, and its row is gone too, so the next can't
    // simply be one more than the highest still stored.
    EXPECT_GT(Settle("A3", "30"), reversed);
    EXPECT_EQ(RefusalOf([&] { bills.DeleteSettledBill(deleted, seen); }), Gone(deleted));
}

// The other station has done its work but not yet committed when this one begins.
TEST_F(SettledBillsTest, OfTwoStationsOneSucceeds)
{
    const auto station = database.Connect();
    // Does their work in an open transaction, starts ours in another thread, and commits only when
    // ours is waiting for a lock. Our side has therefore begun before the change becomes visible.
    const auto race = [&](const std::function<void(Transaction &)> &theirs, const std::function<void()> &ours) {
        Transaction change(*station);
        theirs(change);
        auto refusal = std::async(std::launch::async, [&] { return RefusalOf(ours); });
        // Asks on their connection, since pg_backend_pid has to be the one that blocks. Committing
        // without this wait could let ours start afterwards, and nothing would be raced.
        while (
            change.Value(
                "select count(*) from pg_locks where not granted and pg_backend_pid() = any(pg_blocking_pids(pid))") ==
            "0") {}
        // Has to come before the result is fetched, because ours can't finish while their locks
        // are held.
        change.Commit();
        return refusal.get();
    };
    enum Work { Reverse, Delete, Repay };
    // The table number runs on through both loops, so the six pairs use A1 to A6 and A7 is free
    // for the end.
    for (int table = 0; const Work theirs : {Reverse, Delete}) {
        for (const Work ours : {Reverse, Delete, Repay}) {
            const QString number = Settle("A" + QString::number(++table), "100", msSun);
            // One unit paid by card on each bill, so that a refund made twice would show in the
            // balance.
            dm.db.Execute("update c_bkjz set bkjz_czkfk = 1");
            // Id and repayment are prepared before the race, as on a station whose list was loaded
            // earlier.
            const qint64 id = bills.QueryBills(anyTime).front().Id();
            Repayment repayment = AllDebts();
            repayment.By(Tender::Cash).amount = Money("100");
            if (ours == Reverse) ExpectReversal(number);
            if (ours == Repay)
                prompts.Expect("会员[孙女士]欠款100.00元，本次回款100.00元。<br>确定对以下欠款账单:<br>" + number +
                               "<br>进行回款吗？");
            const QString refusal = race(
                [&](Transaction &change) {
                    theirs == Reverse ? ReopenSettlement(change, number, id) : EraseSettlement(change, number, id);
                },
                [&] {
                    if (ours == Repay) Repayments(dm).CommitRepayment(repayment);
                    else if (ours == Reverse) bills.ReverseSettlement(number);
                    else bills.DeleteSettledBill(number);
                });
            EXPECT_EQ(refusal, ours == Repay
                                   ? "结账单[" + number +
                                         "]已经被其他操作员回款、反结账或删除，本次回款没有入账。请核对后重新回款！"
                                   : Gone(number));
        }
    }
    // Six bills gave back 1 each: 200 has become 206. A refund by both stations would make it
    // more.
    EXPECT_EQ(Account(msSun), "206 0 0") << "each stored value came back once";

    const QString number = Settle("A7", "10");
    ExpectReversal(number);
    // Here the other station changes only the table. The reversal has to look at its state after
    // the wait, not rely on what it was before.
    EXPECT_EQ(race([](Transaction &change) { change.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'A7'"); },
                   [&] { bills.ReverseSettlement(number); }),
              "当前结账单中的餐台[A7]处于不可供状态。不能进行反结账！");
}
