/*
 * Runs shift handovers against a test database and checks who answers for which money. Money is
 * booked on the operator in dm.login; a Shift is then computed from those bookings, given its two
 * amounts and handed over, after which the receiver is logged in. Results are read back from the
 * handover records, the takings summary, the log, the printed sheet and the business reports.
 * Questions that the rules ask have to be queued in prompts before the call that raises them.
 * Login, clock and database are shared by the steps of a test, so their order decides whose drawer
 * an amount lands in.
 */
#include "core/clock.h"
#include "core/moment_text.h"
#include "core/presence.h"
#include "core/table_lock.h"
#include "rules/accounts/data_clearing.h"
#include "rules/accounts/repayment_record.h"
#include "rules/receipts/handover_sheet.h"
#include "rules/reports/period_reports.h"
#include "rules/settlement/settlement_follow_up.h"
#include "rules/staff/login.h"
#include "rules/staff/operators.h"
#include "rules/table_service/cancel_opening.h"
#include "rules/tables/open_bills.h"
#include "tests/rules/accounts/accounts_test.h"
#include "tests/support/books.h"
#include "tests/support/refusal.h"
#include "tests/support/report_paper.h"

#include <random>

namespace {

// LogIn looks these names up in the database, so all three must exist there. A test that books
// before any LogIn books on admin.
const QString admin = "admin", zhang = "小张", liu = "小刘";

class ShiftHandoverTest : public AccountsTest {
protected:
    // The house clock is static and would stay shifted for whatever runs next in the same process,
    // so the sum of all shifts is taken back here.
    ~ShiftHandoverTest() override { HouseClock::PutForward(-forward_); }

    // Replaces the login with what the operator's row holds now. The lookup is dereferenced
    // unchecked, so the name must be one that the front desk module lists.
    void LogIn(const QString &name)
    {
        const Row who = *Login(dm, frontDeskModule).ByName(name);
        dm.login.OperatorName = name;
        dm.login.OperatorId = who.Id();
        dm.login.OperatorCode = who.Text("czy_bh");
        // Read from the row at this moment. After a handover the giver has to log in again to get
        // the new value, which is why tests call LogIn before asking for his total.
        dm.login.LastHandover = who.Id("last_handover");
    }
    // Computes the shift and hands it over with nothing booked in between. Tests that need money
    // to arrive in that gap compute the shift themselves and call the overload below.
    Shift HandOver(const QString &receiver, const char *handedUp = "0", const char *floatLeft = "0")
    {
        Shift shift = handover.ComputeShiftTakings();
        HandOver(shift, receiver, handedUp, floatLeft);
        return shift;
    }
    // Expects the handover to succeed and leaves the receiver logged in. Whatever is booked
    // afterwards is therefore his, until the next LogIn.
    void HandOver(Shift &shift, const QString &receiver, const char *handedUp = "0", const char *floatLeft = "0")
    {
        // Both amounts must be set before Question() is called, because its wording depends on
        // them: amounts above the total get a warning in front.
        shift.handedUp = Money(handedUp);
        shift.floatLeft = Money(floatLeft);
        prompts.Expect(shift.Question());
        // Stands in for the receiver's login dialog. Returning true tells the handover that
        // somebody has logged in; with false it ends as NobodyLoggedIn.
        const auto logIn = [&](const QString &takenOver) {
            // Checks both directions: the text names the float when there is one, and doesn't
            // mention it when it is zero.
            EXPECT_EQ(takenOver.contains("下放备用金" + shift.floatLeft.Text() + "元"), shift.floatLeft != Money{});
            LogIn(receiver);
            return true;
        };
        EXPECT_EQ(handover.HandOver(shift, logIn), ShiftHandover::Outcome::Done);
    }
    // The cash that the current operator would have to hand over now. It stores nothing, so it can
    // be asked repeatedly between bookings.
    std::string Total() { return handover.ComputeShiftTakings().HandedOver().Shortest().toStdString(); }
    // Takes negative times too, which turn the clock back. The shift is added to forward_ so that
    // the destructor can undo it.
    void Pass(std::chrono::seconds time)
    {
        HouseClock::PutForward(time);
        forward_ += time;
    }

    // 1 to 6 times the amount in the six tenders.
    void Take(int amount, const QString &source = MoneySource::Bill)
    {
        // The counter gives each call a document number of its own within the test, so two calls
        // never look like one document.
        MoneyTaken taken{.source = source, .document = QString::number(++documents_)};
        // Take(10) books 10 in cash, 20 on stored value cards, 30 by bank card, 40 in vouchers,
        // and 50 and 60 in the two other ways. As all six differ, two tenders that were mixed up
        // would show in the sums.
        for (int tender = 0; tender < 6; ++tender)
            taken.parts.push_back({ShiftSum(tender), Money::Whole(amount * (tender + 1))});
        Transaction change(dm.db);
        BookMoney(change, taken, dm.login);
        change.Commit();
    }
    // Sets the prepayment for this way to pay and doesn't add to it: 150 followed by 100 leaves
    // 100 and books 50 back. Amounts in another tender stay as they are.
    void Prepay(const QString &bill, const char *amount, Tender way = Tender::Cash)
    {
        OpenBills bills(dm.db);
        bills.SetPrepayment(*bills.Find(bill), Money(amount), way);
    }
    void Reverse(const QString &number)
    {
        // Has to run first, as the reversal asks its questions during the call below.
        ExpectReversal(number);
        ASSERT_TRUE(SettledBills(dm).ReverseSettlement(number));
    }
    // Pays whatever the prepayments leave open. A bill of 294 with 100 prepaid brings 194 into the
    // drawer.
    QString PayInCash(const QString &bill)
    {
        Settlement settlement = Load(bill);
        settlement.Pay(Tender::Cash, {settlement.Sums().remaining, ""});
        EXPECT_EQ(Commit(settlement), "");
        return settlement.number;
    }
    // One entry for each summary row: cashier, tender, number of payments, amount. The row "所有收款人
    // 现金 5 11111" means five cash payments of 11111 together, for all cashiers.
    std::string Summary(const TakingsFilter &filter)
    {
        QStringList rows;
        for (const Row &row : Takings(dm.db).Summary(filter))
            rows << row.Text("czy") + ' ' + row.Text("mc") + ' ' + row.Text("cs") + ' ' + row.Amount("je").Shortest();
        return rows.join(", ").toStdString();
    }

    // Works on dm, so changing dm.login also changes whose shift it computes.
    ShiftHandover handover{dm};

private:
    int documents_ = 0;
    std::chrono::seconds forward_{0};
};

} // namespace

// Each payment is a different power of ten, so the digits of a sum tell which payments are in it.
// A payment missing from all handovers would leave a 0 in 11111, one counted twice a 2.
TEST_F(ShiftHandoverTest, EveryPaymentStandsInOneHandover)
{
    Take(1);
    LogIn(zhang); // at another till
    Take(10);
    LogIn(admin);
    Take(100);
    // Fixes what belongs to this handover: the 1 and the 100. The 1000 booked next stays with
    // admin and turns up in his second handover.
    Shift shift = handover.ComputeShiftTakings();
    Take(1000); // while he counts the drawer
    HandOver(shift, zhang, "51", "50");
    Take(10000);
    // Zhang has the float of 50 that admin left him and his own 10 and 10000, which makes 10060.
    HandOver(admin, "10060", "0");
    HandOver(zhang);

    // Float from the shift before, cash taken and total, for the three handovers in the order they
    // were made.
    EXPECT_EQ(Numbers("jbgl_qbjy, jbgl_xjsk, jbgl_jbzje", "c_jbgl"), "0 101 101, 50 10010 10060, 0 1000 1000");
    EXPECT_EQ(Value("select concat_ws(' ', sum(jbgl_xjsk)::int, sum(jbgl_czksk)::int, sum(jbgl_yhksk)::int, "
                    "sum(jbgl_djqsk)::int, sum(jbgl_qtsk1)::int, sum(jbgl_qtsk2)::int) from c_jbgl"),
              "11111 22222 33333 44444 55555 66666");
    EXPECT_EQ(Summary({"2000", "3000"}),
              "所有收款人 代金券 5 44444, 所有收款人 储值卡 5 22222, 所有收款人 其它付款1 5 55555, "
              "所有收款人 其它付款2 5 66666, 所有收款人 现金 5 11111, 所有收款人 银行卡 5 33333");
    // Zhang's two cash payments, 10 and 10000. They are found although both have been handed over
    // since.
    EXPECT_EQ(Summary({"2000", "3000", zhang, TakingsFilter::Bills, "现金"}), "小张 现金 2 10010");
    EXPECT_EQ(Summary({.from = "2000", .to = "3000", .kind = TakingsFilter::TopUps}), "");
    // Money taken earlier appears under the new name, because the summary uses the current name of
    // the way to pay.
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信' where fkfs_wz = 4");
    EXPECT_EQ(Summary({.from = "2000", .to = "3000", .tender = "微信"}), "所有收款人 微信 5 55555");
    const DateRange today{Today(), Today()};
    EXPECT_EQ(handover.History(today, "").size(), 3u);
    // Zhang received two of the three handovers and gave one, so the operator filter goes by the
    // giver.
    EXPECT_EQ(handover.History(today, zhang).size(), 1u);
}

TEST_F(ShiftHandoverTest, AHandoverThatCouldNotBeSavedIsTriedAgain)
{
    Take(1);
    // Makes each insert of a handover fail with the error PostgreSQL reports for a full disk,
    // until the trigger is dropped.
    dm.db.ExecuteScript("create function fail() returns trigger language plpgsql as $$ begin "
                        "raise 'no space' using errcode = 'disk_full'; end $$;"
                        "create trigger fail before insert on c_jbgl execute function fail()");
    Shift shift = handover.ComputeShiftTakings();
    shift.handedUp = Money("1");
    prompts.Expect(shift.Question());
    // The drop runs when the question is answered with Yes, so the second attempt finds a table
    // that accepts the record.
    prompts.Expect("数据库服务器的磁盘已满，数据没有保存。请清理磁盘后重试！<br>交班记录还没有保存，是否重试？",
                   Answer::Yes, [this] { dm.db.Execute("drop trigger fail on c_jbgl"); });
    const auto logIn = [this](const QString &) { return LogIn(zhang), true; };
    EXPECT_EQ(handover.HandOver(shift, logIn), ShiftHandover::Outcome::Done);
    // A single pair of names shows that the failed attempt left no record behind and the retry
    // stored one.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', jbgl_jczy, jbgl_xczy), ',') from c_jbgl"), "admin 小张");
    LogIn(admin);
    EXPECT_EQ(Total(), "0");
}

// The handover is stored with a time a year ahead, and the 20 taken afterwards carry an earlier
// time. They must still count as new, so time can't decide what has been handed over.
TEST_F(ShiftHandoverTest, AWrongClockAndANewNameTakeNothingAway)
{
    Pass(std::chrono::hours(24 * 365));
    Take(1);
    HandOver(zhang, "1");
    Pass(-std::chrono::hours(24 * 365));
    LogIn(admin);
    Take(20);
    // A new name must not cut the operator off from what he took under the old one.
    dm.db.Execute("update c_czy set czy_mc = '老板' where czy_mc = 'admin'");
    dm.login.OperatorName = "老板";
    EXPECT_EQ(Total(), "20");

    LogIn(liu);
    Take(128);
    // The new row has the same code and name as the deleted one. The 128 must not pass to it, so
    // takings can't be matched by either of them.
    dm.db.Execute("delete from c_czy where czy_mc = $1", liu);
    dm.db.Execute("insert into c_czy (czy_bh, czy_mc) values ($1, $2)", dm.login.OperatorCode, liu);
    LogIn(liu);
    EXPECT_EQ(Total(), "0") << "his successor has the name and the code";
}

// What a way is called or whether it is still in use doesn't matter.
TEST_F(ShiftHandoverTest, WaysOfCashIncomeBelongToTheTotal)
{
    Take(1); // the others: 5 and 6
    dm.db.Execute("insert into c_fkfs (fkfs_bh, fkfs_wz) values ('6', 5)");
    const std::pair<QStringList, const char *> cases[] = {
        {{}, "1"}, {{"00000000000005"}, "6"}, {{"6"}, "7"}, {{"00000000000005", "6"}, "12"}};
    for (const auto &[cash, total] : cases) {
        // The listed ways get 0, which counts as cash income, and the others 1. With an empty list
        // "<> all" is true for each row, so the total is the plain cash of 1. The two ways carry 5
        // and 6, hence 1+5=6, 1+6=7 and 1+5+6=12.
        dm.db.Execute("update c_fkfs set fkfs_srlx = (fkfs_bh <> all($1::citext[]))::int where fkfs_xtnz = 0", cash);
        EXPECT_EQ(Total(), total);
    }
}

// Removing a way works while nothing was taken with it. Once money has come in it is refused, and
// handing the money over doesn't lift that.
TEST_F(ShiftHandoverTest, ANewWayToPayInheritsNoMoney)
{
    PaymentMethods methods(dm.db);
    const auto remove = [&](int place) {
        methods.Remove(SeenRow::From(*dm.db.First("select * from c_fkfs where fkfs_wz = $1", place), "fkfs_bh"));
    };
    methods.Save({.name = "支付宝"});
    remove(5);
    Take(1);
    HandOver(zhang);
    EXPECT_EQ(RefusalOf([&] { remove(4); }),
              "该付款方式已经收过款，不能删除！不再使用时，请在修改窗口勾选“停止使用”。");
}

TEST_F(ShiftHandoverTest, NobodyLeavesAProgramOpenThatBooksOnHim)
{
    // Signs admin in to the members module under the same code, so he is present there while he
    // hands over at the front desk.
    ASSERT_TRUE(CheckLoginPresence(dm.db, admin, dm.login.OperatorCode, membersModule));
    Shift shift = handover.ComputeShiftTakings();
    // No question is queued, because the refusal comes before the handover asks anything. The same
    // shift can be used again once he has left the other program.
    EXPECT_EQ(RefusalOf([&] { handover.HandOver(shift, [](const QString &) { return true; }); }),
              "您还登录着[会员管理]，请先退出，再进行交班！");
    LeavePresence(dm.db, dm.login.OperatorCode, membersModule);
    HandOver(shift, zhang);
}

TEST_F(ShiftHandoverTest, APrepaymentIsInTheShiftOfWhoTookIt)
{
    Seat("KD1", "A1");
    Seat("KD2", "A2");
    Order("KD1", "红烧肉", "1", "294");
    LogIn(liu);
    Prepay("KD1", "150");
    Prepay("KD1", "100"); // 50 go back
    Prepay("KD2", "30");
    // 150 less the 50 given back, and 30 for the second bill: 130 in Liu's drawer.
    Shift shift = HandOver(zhang, "130");
    EXPECT_EQ(shift.takings.deposits, Money("130"));
    EXPECT_EQ(shift.HandedOver(), Money("130"));

    PayInCash("KD1");
    // The prepaid 100 was handed over with Liu's shift, so Zhang answers for the other 194 of the
    // 294.
    EXPECT_EQ(Total(), "194");
    prompts.Expect("餐台[A2]已预付30.00元，确定已退还并取消开台吗？");
    CancelOpening(dm, TableLock::Take("A2"), "KD2");
    // The 30 go back out of Zhang's drawer although Liu took them: 194 - 30 = 164.
    EXPECT_EQ(Total(), "164");
    // Five cash bookings: 150, -50, 30, 194 and -30. Without the settlement's 194, four deposit
    // bookings remain, 100 together.
    EXPECT_EQ(Summary({"2000", "3000"}), "所有收款人 现金 5 294");
    EXPECT_EQ(Summary({.from = "2000", .to = "3000", .kind = TakingsFilter::Deposits}), "所有收款人 现金 4 100");
}

// 200 of a prepayment in cash, the rest by card.
TEST_F(ShiftHandoverTest, APrepaymentWithoutCashIsNoneAndGoesBackTheSameWay)
{
    struct Case {
        const char *eaten, *cash, *card; // what is in the shift after the settlement
        QString notice;
    };
    const QString back = "多收的预付款请按原付款方式退给宾客：银行卡";
    Books books(dm.db);
    books.CarryForward();
    int table = 0;
    // Each bill has 200 in cash and 200 by card prepaid. What is too much goes back in cash first:
    // at 250 eaten, 150 leave the drawer and 50 stay. At 150 eaten, 250 are due, so the 200 in
    // cash go back and 50 return to the card, which the notice then names.
    for (const Case &c : {Case{"500", "300", "200", ""}, Case{"250", "50", "200", ""},
                          Case{"150", "0", "150", back + "50.00元"}, Case{"0.5", "0", "0.5", back + "199.50元"}}) {
        // The handover at the end of each round leaves Zhang logged in. It also empties Liu's
        // shift, so a round starts from nothing.
        LogIn(liu);
        const QString name = "A" + QString::number(++table), bill = "KD" + name;
        Seat(bill, name);
        Order(bill, "红烧肉", "1", c.eaten);
        Prepay(bill, "200");
        Prepay(bill, "150", Tender::BankCard);
        Prepay(bill, "200", Tender::BankCard); // in place of the 150
        Shift shift = handover.ComputeShiftTakings();
        // Deposits count the cash part alone; the card part stands under its tender and is not in
        // the total to hand over.
        EXPECT_EQ(shift.takings.deposits.Shortest() + ' ' + shift.takings.By(Tender::BankCard).Shortest() + ' ' +
                      shift.Total().Shortest(),
                  "200 200 200");

        Settlement settlement = Load(bill);
        // The remaining sum can be negative when more was prepaid than eaten.
        settlement.Pay(Tender::Cash, {settlement.Sums().remaining, ""});
        ASSERT_EQ(Commit(settlement), "");
        // Queued just for the rounds in which card money goes back; the other two must pass
        // without a notice.
        if (!c.notice.isEmpty()) prompts.Expect(c.notice);
        FollowSettlement(dm, settlement, {});
        shift = HandOver(zhang);
        EXPECT_EQ(shift.Total(), Money(c.cash)) << c.eaten;
        EXPECT_EQ(shift.takings.By(Tender::BankCard), Money(c.card)) << c.eaten;
    }
    EXPECT_EQ(books.Disagreements(Books::Accounts), "");

    Seat("KD9", "A9");
    EXPECT_EQ(RefusalOf([&] { Prepay("KD9", "5", Tender::StoredValue); }), "该付款方式不能用于收取押金，请重新选择！");
    Prepay("KD9", "5", Tender::Voucher);
    // With the way now out of use, raising the prepayment from 5 to 6 is refused, while lowering
    // it to 4 is still allowed, since that only gives money back.
    dm.db.Execute("update c_fkfs set fkfs_jy = 1 where fkfs_wz = 3");
    EXPECT_EQ(RefusalOf([&] { Prepay("KD9", "6", Tender::Voucher); }), "该付款方式不能用于收取押金，请重新选择！");
    Prepay("KD9", "4", Tender::Voucher);
    prompts.Expect("餐台[A9]已预付4.00元（代金券4.00元），确定已退还并取消开台吗？");
    CancelOpening(dm, TableLock::Take("A9"), "KD9");
    // The entries 5, -1 and -4 cancel out, so nothing is left on the bill.
    EXPECT_EQ(Value("select sum(skjl_je) from c_skjl where skjl_djbh = 'KD9'"), "0.0000");
}

TEST_F(ShiftHandoverTest, WhoStillHoldsMoneyIsNotDeleted)
{
    Operators operators(dm.db);
    // Returns the part of the refusal that says what the operator holds, or an empty text if he
    // could be deleted.
    const auto refusal = [&](const QString &name) {
        return RefusalOf([&] {
                   operators.Remove(
                       SeenRow::From(*dm.db.First("select * from c_czy where czy_mc = $1", name), "czy_bh"));
               })
            .section("没有交班", 0, 0);
    };
    LogIn(liu);
    Settle("A1", "312");
    Seat("KD2", "A2");
    Prepay("KD2", "50", Tender::BankCard);
    LogIn(admin);
    // Card money blocks the deletion as well, though it is not in the drawer: 312 in cash from the
    // bill and 50 by card as a prepayment.
    EXPECT_EQ(refusal(liu), "该操作员还有现金312.00元、非现金收款50.00元");
    LogIn(liu);
    HandOver(zhang, "212", "100");
    const QString logged = Value("select xtrz_nr from c_xtrz where xtrz_lx = '操作员交班' order by id desc limit 1");
    EXPECT_EQ(logged.section("，", 1).toStdString(),
              "交接总金额：312.00元，上缴营业款：212.00元，下放备用金：100.00元");
    LogIn(admin);
    // Zhang has taken nothing himself; the 100 he received as a float are enough to keep him.
    EXPECT_EQ(refusal(zhang), "该操作员还有备用金100.00元");

    prompts.Expect("清除操作员信息<br>确定要进行数据清理吗？");
    // Clearing doesn't stop at an operator who holds money. It leaves him out and names him, while
    // Liu, who has handed over, is removed.
    prompts.Expect("数据清理已经执行完毕！<br>还有款项没有交班的操作员没有清除：小张");
    EXPECT_EQ(DataClearing(dm).Run({{Clearing::Operators}}), DataClearing::Outcome::Done);
    // The true after each name says that the operator's group of rights still exists.
    EXPECT_EQ(Value("select string_agg(czy_mc || (exists (select from c_czyqx where czyqx_bh = czy_qxzbh)), ' ' "
                    "order by id) from c_czy"),
              "admintrue 小张true");
    LogIn(zhang);
    HandOver(admin, "100");
    LogIn(admin);
    EXPECT_EQ(refusal(zhang), "");
}

// The 294 left with Liu's handover, so reversing the bill takes them from Zhang's drawer: -294.
// Paying the reopened bill brings him back to 0, and Liu's finished shift doesn't change.
TEST_F(ShiftHandoverTest, AReversalComesOffTheShiftOfWhoMakesIt)
{
    LogIn(liu);
    const QString number = Settle("A1", "294");
    HandOver(zhang, "294");
    Reverse(number);
    EXPECT_EQ(Total(), "-294");
    PayInCash(Value("select bkkd_bh from c_bkkd where bkkd_sfzd = 1"));
    EXPECT_EQ(Total(), "0");
    LogIn(liu);
    EXPECT_EQ(Total(), "0");
}

// Whatever three operators do on several days: what lies in each drawer is what its operator is asked for, and each
// report says what the bills say and what came in on its day.
TEST_F(ShiftHandoverTest, DrawersAndReportsAgreeAfterAnyDeeds)
{
    dm.db.Execute("delete from c_cdmx"); // with the member prices
    Books books(dm.db);
    books.CarryForward();
    // The seed is fixed and the standard prescribes the engine's numbers, so the draws are the
    // same in each run and a failing deed can be repeated by its number.
    std::mt19937 dice(2026);
    // Takes the remainder, so count must not be 0. The branches below test for empty lists before
    // they draw from one.
    const auto below = [&](size_t count) { return dice() % count; };
    // What the program should report, kept by hand: the cash each operator holds since his last
    // handover, all money by day, and all money by cashier. A handover resets the first one alone.
    std::map<QString, Money> drawers, days, cashiers;
    const std::array operators{admin, zhang, liu};
    // Books on the current login and the current day, so it has to be called before either
    // changes. Card money counts in all but not in cash.
    const auto take = [&](Money all, Money cash) {
        drawers[dm.login.OperatorName] += cash;
        days[MinuteText().left(10)] += all;
        cashiers[dm.login.OperatorName] += all;
    };
    // Adds two counts to the stored bill, which are read as flags: whether anything was repaid on
    // it, and whether one of its tables is in use again.
    const auto settlement = [&](const QString &number) {
        return *dm.db.First(
            "select *, (select count(*) from c_hyfkmx where hyfkmx_jzdbh = bkjz_bh) as repaid, "
            "(select count(*) from c_bkkd join c_ctxx on ctxx_bh = bkkd_ctbh where bkkd_jzdbh = bkjz_bh "
            "and ctxx_ctzt <> 0) as taken from c_bkjz where bkjz_bh = $1",
            number);
    };

    for (int deed = 0; deed < 200 && !HasFailure(); ++deed) {
        SCOPED_TRACE(deed);
        // Moves the clock by 50 minutes on average, about a week over 200 deeds, and now and then
        // a minute back.
        Pass(std::chrono::minutes(std::array{-1, 0, 1, 200}[below(4)]));
        LogIn(operators[below(3)]);
        const Rows open = dm.db.Query("select * from c_bkkd where bkkd_sfzd = 1 order by id");
        const Rows settled = dm.db.Query("select * from c_bkjz order by id");
        const size_t kind = below(10);
        // A kind whose condition fails falls through to the next one that fits: with 8 bills open,
        // kinds 0 to 2 change a prepayment instead.
        if (kind < 3 && open.size() < 8) {
            const QString bill = "KD" + QString::number(deed), table = "A" + QString::number(1 + below(8));
            if (dm.db.First("select from c_bkkd where bkkd_sfzd = 1 and bkkd_zctmc = $1", table)) continue;
            Seat(bill, table);
            if (below(4) > 0) Order(bill, "红烧肉", "1", "58.5");
            if (below(4) == 0) Order(bill, "啤酒", "1", "8", 2);
        } else if (kind < 5 && !open.empty()) {
            const Row &bill = open[below(open.size())];
            const Money amount = Money::Whole(qint64(below(200)));
            OpenBills(dm.db).SetPrepayment(OpenBill::From(bill), amount);
            // Setting a prepayment moves just the difference. From 120 to 50, 70 go back.
            take(amount - bill.Amount("bkkd_yjje"), amount - bill.Amount("bkkd_yjje"));
        } else if (kind < 7 && !open.empty()) {
            Settlement bill = Load(open[below(open.size())].Text("bkkd_bh"));
            // Worked out anew at each use, as every payment added before lowers it. It is held at
            // zero because a prepayment may exceed the bill.
            const auto rest = [&] { return std::max(bill.Sums().remaining, Money{}); };
            if (below(3) == 0) {
                bill.SelectMember(SettlementLoader(dm).Member(mrZhao));
                bill.Charge({rest().CutTo(10), ""});
            }
            if (below(3) == 0) bill.Waive({rest().CutTo(10), ""}, "0001");
            if (below(3) == 0) bill.Pay(Tender::BankCard, {rest(), ""});
            bill.Pay(Tender::Cash, {bill.Sums().remaining + Money::Whole(qint64(below(2) * 10)), ""});
            ASSERT_EQ(Commit(bill), "");
            const Row stored = settlement(bill.number);
            take(stored.Amount("bkjz_ssje"), stored.Amount("bkjz_xjfk"));
        } else if (kind == 7 && !settled.empty()) {
            const Row bill = settlement(settled[below(settled.size())].Text("bkjz_bh"));
            const Money all = bill.Amount("bkjz_ssje"), cash = bill.Amount("bkjz_xjfk"),
                        prepaid = bill.Amount("bkjz_yjje");
            if (bill.Flag("repaid")) continue;
            if (below(2)) {
                SettledBills(dm).DeleteSettledBill(bill.Text("bkjz_bh"));
                // Deleting gives back the prepayment too. A reversal reopens the bill with its
                // prepayment still on it, so there just the money of the settlement goes back.
                take(-all - prepaid, -cash - prepaid);
            } else if (!bill.Flag("taken") && bill.Text("bkjz_jzrq").left(10) == MinuteText().left(10)) {
                Reverse(bill.Text("bkjz_bh"));
                take(-all, -cash);
            }
        } else if (kind == 8) {
            Shift shift = handover.ComputeShiftTakings();
            EXPECT_EQ(shift.HandedOver(), drawers[shift.giver]) << shift.giver.toStdString();
            const QString receiver = operators[below(3)];
            const Money floatLeft = Money::Whole(qint64(below(2)) * 100);
            // The amount handed up may be negative: with 30 in the drawer and a float of 100 it is
            // -70. The byte arrays live until the call returns, so their pointers stay valid.
            HandOver(shift, receiver, (shift.HandedOver() - floatLeft).Exact().toLatin1(),
                     floatLeft.Exact().toLatin1());
            drawers[shift.giver] = {};
            // Whoever hands over to himself is expected to start from nothing, float or not.
            if (receiver != shift.giver) drawers[receiver] += floatLeft;
        } else if (const Rows debts = Repayments(dm).QueryChargedBills(anyTime); kind == 9 && !debts.empty()) {
            if (!Repayments::IsSettlement(debts.back())) continue;
            Repayment repayment = Repayments(dm).Begin({debts.back()});
            repayment.By(Tender::BankCard).amount = Money::Whole(qint64(below(10)));
            // Has to follow the card amount, as Remaining() is what that leaves to pay.
            repayment.By(Tender::Cash).amount = repayment.Remaining();
            StoreRepayment(dm, repayment);
            take(repayment.Paid(), repayment.By(Tender::Cash).amount);
        }
        // Accounts are compared after each deed, the reports just after a handover.
        EXPECT_EQ(books.Disagreements(kind == 8 ? Books::Accounts | Books::Reports : Books::Accounts), "");
    }
    for (const QString &name : operators) {
        LogIn(name);
        EXPECT_EQ(handover.ComputeShiftTakings().HandedOver(), drawers[name]) << name.toStdString();
        Money received;
        for (const Row &tender : Takings(dm.db).Summary({.from = "2000", .to = "3000", .cashier = name}))
            received += tender.Amount("je");
        EXPECT_EQ(received, cashiers[name]) << name.toStdString();
    }
    for (const auto &[day, cameIn] : days)
        EXPECT_EQ(BusinessTotals(dm.db, {day + " 00:00", day + " 23:59"}).Amount("sszje"), cameIn) << day.toStdString();
    // Makes sure that the draws reached several days, handovers and repayments; otherwise the
    // comparisons above would prove little.
    EXPECT_GT(days.size(), 3u);
    EXPECT_GT(Value("select count(*) from c_jbgl").toInt(), 5);
    EXPECT_GT(Value("select count(*) from c_hyfk").toInt(), 2);
}

TEST_F(ShiftHandoverTest, WhoeverHandsOverMoreThanHeHasIsTold)
{
    Take(100);
    Shift shift = handover.ComputeShiftTakings();
    ASSERT_EQ(shift.HandedOver(), Money("100"));
    shift.handedUp = Money("1000"); // a 0 too many
    shift.floatLeft = Money("20");
    // 1000 and 20 make 1020, which is 920 above the 100 he has. He may go on after the warning,
    // but here he cancels.
    prompts.Expect("上缴营业款和下放备用金共1020.00元，比交接总金额多920.00元！<br>确定要进行交班操作吗？",
                   Answer::Cancel);
    // The login callback is empty, since a declined question ends the handover before anybody logs
    // in.
    EXPECT_EQ(handover.HandOver(shift, {}), ShiftHandover::Outcome::Declined);
}

// "Handed up 600" and "left −500" are 100 together, and the next one would keep 500 of what he takes.
TEST_F(ShiftHandoverTest, NobodyIsLeftLessThanNothing)
{
    Take(100);
    Shift shift = handover.ComputeShiftTakings();
    shift.handedUp = Money("600");
    shift.floatLeft = Money("-500");
    // The sum fits the total, so the negative float has to be refused by itself, before any
    // question.
    EXPECT_EQ(RefusalOf([&] { handover.HandOver(shift, {}); }), "下放备用金不能为负数！");
}

TEST_F(ShiftHandoverTest, NothingIsStoredWithoutAReceiver)
{
    Shift shift = handover.ComputeShiftTakings();
    prompts.Expect("确定要进行交班操作吗？", Answer::Cancel);
    EXPECT_EQ(handover.HandOver(shift, {}), ShiftHandover::Outcome::Declined);
    prompts.Expect("确定要进行交班操作吗？");
    // He confirms, but the receiver's login fails. That must leave no record either.
    EXPECT_EQ(handover.HandOver(shift, [](const QString &) { return false; }), ShiftHandover::Outcome::NobodyLoggedIn);
    // Takes everybody but admin out of use, so nobody is left who could receive.
    dm.db.Execute("update c_czy set czy_zt = 0 where czy_mc <> 'admin'");
    EXPECT_EQ(RefusalOf([&] { handover.HandOver(shift, {}); }), "没有发现可接班的操作员信息，不能进行交班！");
    EXPECT_EQ(Value("select count(*) from c_jbgl"), "0");
}

TEST_F(ShiftHandoverTest, Sheet)
{
    Take(200);
    Shift shift = handover.ComputeShiftTakings(QDateTime({2026, 5, 1}, {12, 0}));
    HandOver(shift, zhang, "150", "50");
    shift.note = "钱箱里还有一张没有兑现的代金券";
    // Changed after the handover to show that the sheet prints the shift it is given. The total
    // becomes 200 in cash and 130 in deposits, 330.
    shift.takings.deposits = Money("130");
    dm.printer.WriteNumber("one", "printtype", 0);
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信' where fkfs_mc = '其它付款1'");
    PrintHandoverReport(dm, shift);
    QStringList lines{"当班开始:2000-01-01 00:00",
                      "当班结束:2026-05-01 12:00",
                      "----------营业情况--------------",
                      "前班结余:0.00",
                      "营业款总金额:330.00",
                      "    现金收入:200.00",
                      "  储值卡收入:400.00",
                      "  银行卡收入:600.00",
                      "  代金券收入:800.00",
                      "    微信收入:1000.00",
                      "   其它收入2:1200.00",
                      "  宾客预付款:130.00",
                      "",
                      "挂账总金额:0.00",
                      "开发票金额:0.00",
                      "发放代金券:0.00",
                      "----------交接情况--------------",
                      "交接总金额:330.00",
                      "上交营业款:150.00",
                      "下放备用金:50.00",
                      "当班员工:admin",
                      "接班员工:小张",
                      "交接备注:钱箱里还有一张没有兑现",
                      "的代金券"};
    // The paper is 32 columns wide and a Chinese character takes two. The note's label takes 9 and
    // its first eleven characters 22, which makes 31, so the twelfth goes to the next line.
    for (QString &line : lines)
        if (!line.isEmpty()) line = PadRight(line, 32);
    EXPECT_EQ(Printed("duty_pos"), "\x1B\x32" + Lines({Blanks(12) + "交班清单" + Blanks(12), ""}) + Lines(lines) +
                                       "\n接班人签字:\n\n\n\n\n\n");

    // A printer that can't be reached leads to a message, and the call still returns normally.
    dm.printer.WriteText("one", "printer", "/no/such/printer");
    prompts.Expect("小票没有打印出来。<br>请检查打印机[/no/such/printer]，然后重新打印！");
    PrintHandoverReport(dm, shift);
    EXPECT_EQ(Printed("duty_pos"), "");
    QCoreApplication::processEvents();

    // With this setting the sheet goes out as a report, which prompts keeps, instead of as text
    // for the slip printer.
    dm.printer.WriteNumber("one", "printtype", 2);
    PrintHandoverReport(dm, shift);
    UseShippedTemplates();
    const QString paper = PrintedText(prompts.reports.at(0).data, "onduty");
    EXPECT_TRUE(paper.contains("上交营业款 150.00 下放备用金 50.00") && !paper.contains('[')) << paper.toStdString();
    EXPECT_TRUE(paper.contains("宾客预付款 130.00")) << paper.toStdString();
}
