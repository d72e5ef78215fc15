/*
 * Runs the data clearing against a PostgreSQL test database and reads the tables back with SQL. A
 * test settles bills, hands over shifts or inserts rows by hand, ticks what is to go, and then
 * compares row counts, log texts and balances from before and after. The dialogs that a run will
 * show are announced in prompts first, in the order in which they come. Row counts of whole
 * tables, taken through one helper, show both what went and what was left alone.
 */
#include "rules/accounts/data_clearing.h"

#include "core/moment_text.h"
#include "rules/accounts/repayment_record.h"
#include "rules/accounts/shift_handover.h"
#include "rules/kitchen/demonstration_printers.h"
#include "rules/kitchen/ticket_modes.h"
#include "rules/kitchen/ticket_route.h"
#include "rules/receipt_texts.h"
#include "rules/tables/open_bills.h"
#include "tests/rules/accounts/accounts_test.h"
#include "tests/support/books.h"

#include <gmock/gmock.h>

namespace {

using Outcome = DataClearing::Outcome;
using Counts = std::map<std::string, int>;

// Reads the table names from PostgreSQL's own catalogue, so a table added to the schema later is
// counted without a change here. In the regular expression the underscore stands for itself, so
// only names beginning with c_ or s_ match. The name is joined into the count query because an
// identifier can't be passed as a parameter.
Counts RowsOfEachTable(Database &db)
{
    Counts counts;
    for (const Row &table : db.Query("select tablename from pg_tables where tablename ~ '^[cs]_'"))
        counts[table.Text("tablename").toStdString()] = db.Value("select count(*) from " + table.Text("tablename"))
                                                            .toInt();
    return counts;
}

class DataClearingTest : public AccountsTest {
protected:
    // Takes the expected question from DataClearing itself, so tests that go through here don't
    // check its wording; ItAsksWhatGoesOfWhichDaysAndHowMany does. The plain closing message is
    // expected too, so this suits only choices that run to the end and hold nothing back.
    Outcome Clear(const ClearingChoice &choice)
    {
        prompts.Expect(DataClearing(dm).Question(choice));
        prompts.Expect("数据清理已经执行完毕！");
        return DataClearing(dm).Run(choice);
    }
    void HandOver() // and he begins the next shift himself
    {
        Shift shift = ShiftHandover(dm).ComputeShiftTakings();
        prompts.Expect("确定要进行交班操作吗？");
        ShiftHandover(dm).HandOver(shift, [](const QString &) { return true; });
        // The login has to name the hand-over just stored, or the next takings would still be
        // reckoned from the earlier one.
        dm.login.LastHandover = Value("select max(id) from c_jbgl").toLongLong();
    }
    // Gives each empty table one row, except those in untouched. A table that was empty from the
    // start would otherwise look cleared even if the clearing forgot it.
    void FillEmptyTables()
    {
        for (const auto &[name, rows] : RowsOfEachTable(dm.db)) {
            const QString table = QString::fromStdString(name);
            if (rows > 0 || untouched.contains(table)) continue;
            // Finds the columns that an insert can't leave out: the id, and whatever is not null
            // without a default. Both lists grow together, so two such columns a and b give "a,b"
            // and "'9999','9999'". The quoted literal has no type yet, so PostgreSQL takes it for
            // number and text columns alike. An aggregate without group by returns a row in any
            // case, which is why the result is dereferenced at once.
            const Row needed = *dm.db.First(
                "select string_agg(column_name, ',') as columns, string_agg('''9999''', ',') as ones "
                "from information_schema.columns where table_name = $1 "
                "and (column_name = 'id' or is_nullable = 'NO' and column_default is null)",
                table);
            dm.db.Execute(
                QString("insert into %1 (%2) values (%3)").arg(table, needed.Text("columns"), needed.Text("ones")));
        }
    }
    // The newest entry has the highest id, so descending order puts it first.
    std::string LastLog()
    {
        return Value("select xtrz_nr from c_xtrz where xtrz_lx = '数据清理' order by id desc").toStdString();
    }

    // Tables outside the comparison with a new database: FillEmptyTables adds nothing to them, and
    // the test of Everything accepts whatever number of rows they have.
    const QStringList untouched =
        QString("c_dyjxx c_wldy c_jzsz c_dcbsz c_czyqxnr c_tempxp c_tempxpsj c_xpfldy c_xpdl c_smszt c_smsjl c_tx "
                "c_online c_handover c_hyfs c_hyjs c_fdxx c_bdxx c_scbh c_tjbz")
            .split(' ');
};

} // namespace

TEST_F(DataClearingTest, EverythingLeavesWhatANewDatabaseHas)
{
    Settle("A1", "100", mrZhao);
    FillEmptyTables();
    ASSERT_EQ(Clear({{Clearing::Everything}}), Outcome::Done);

    // The yardstick is a second database, created empty, rather than a list of numbers kept here.
    Counts left = RowsOfEachTable(dm.db), initial = RowsOfEachTable(*TestDatabase(TestDatabase::Empty).Connect());
    // Makes both sides equal for the tables that aren't compared, so the loop below can run over
    // all of them.
    for (const QString &table : untouched) left[table.toStdString()] = initial[table.toStdString()];
    initial["c_xtrz"] = 1; // that it was cleared
    initial["c_fkfs"] = 4; // the fifth way to pay isn't built in
    // A table that the new database lacks would be created in the map with 0, and so would be
    // expected to be empty.
    for (const auto &[table, rows] : left) EXPECT_EQ(rows, initial[table]) << table;
    EXPECT_EQ(LastLog(), "数据清理选项：清除所有数据，恢复初始状态，");
    EXPECT_THAT(dm.login.PointAreaList, testing::IsEmpty());
    EXPECT_EQ(Books(dm.db).Disagreements(), "");
}

// Clears twice: first with the texts and printers of the demonstration in place, then with a name
// and a printer of the owner's. The same choice has to remove the former and spare the latter.
TEST_F(DataClearingTest, TheNameOfTheDemonstrationGoesWithItAndTheOwnersStays)
{
    ReceiptTexts::OfDemonstration().Write(dm.printer);
    PrintIntoFolders(dm.printer);
    ReadTicketModes(dm);
    // Makes sure that the name is there to begin with, or the empty name after the clearing would
    // prove nothing.
    ASSERT_EQ(Value("select xtxx_dwmc from c_xtxx"), ReceiptTexts::OfDemonstration().title);
    Clear({{Clearing::Everything}});
    EXPECT_EQ(Value("select xtxx_dwmc from c_xtxx"), "");
    EXPECT_FALSE(ReceiptTexts::AreStored(dm.printer));
    // The three names are joined so that one comparison shows that each of them is empty.
    EXPECT_EQ(dm.printer.Text("one", "printer") + dm.printer.Text("two", "printer") +
                  dm.printer.Text("three", "printer"),
              "");
    EXPECT_EQ(TicketMode(dm.login.KitchenTicketPrintMode), TicketMode::OneRoute)
        << "no category has a printer any more";
    EXPECT_EQ(TicketMode(dm.login.CheckTicketPrintMode), TicketMode::None);
    EXPECT_NE(ReceiptTexts::Read(dm.printer).footers, ReceiptTexts::OfDemonstration().footers);

    // The title is stored twice, in the printer settings and in c_xtxx. Both are set to the
    // owner's, as the first clearing has emptied them.
    ReceiptTexts{"春江饭店", {}}.Write(dm.printer);
    PrintIntoFolders(dm.printer);
    // Replaces one of the demonstration's printers by one of another name, which has to survive.
    dm.printer.WriteText("two", "printer", "kitchen");
    dm.db.Execute("update c_xtxx set xtxx_dwmc = '春江饭店'");
    Clear({{Clearing::Everything}});
    EXPECT_EQ(Value("select xtxx_dwmc from c_xtxx"), "春江饭店");
    EXPECT_EQ(ReceiptTexts::Read(dm.printer).title, "春江饭店");
    // The printer's name and its print type run together: "kitchen" and "1".
    EXPECT_EQ(dm.printer.Text("two", "printer") + dm.printer.Text("two", "printtype"), "kitchen1");
}

TEST_F(DataClearingTest, PeopleStayButNameNothingThatIsGone)
{
    // Prepares what must not outlast the clearing: a member level with the plan P1, a table in
    // state 1, a menu whose flag is 0 and a menu plan code that no longer leads anywhere.
    dm.db.ExecuteScript(
        "update c_hyjb set hyjb_yhfabh = 'P1'; update c_ctxx set ctxx_ctzt = 1; update c_cd set cd_mr = 0; "
        "update c_yyzd set yyzd_cpfabh = 'gone'");
    const Counts before = RowsOfEachTable(dm.db);
    Clear({{Clearing::AllButPeople}});

    const Counts after = RowsOfEachTable(dm.db);
    for (const char *table : {"c_czy", "c_czyqx", "c_ygxx", "c_hygl", "c_hyjb"})
        EXPECT_EQ(after.at(table), before.at(table)) << table;
    // One table is left, and its state is back to 0: joined by a space, "1 0".
    EXPECT_EQ(Value("select concat_ws(' ', count(*), max(ctxx_ctzt)) from c_ctxx"), "1 0");
    EXPECT_EQ(Value("select max(hyjb_yhfabh) from c_hyjb"), "");
    EXPECT_EQ(Value("select cd_mr from c_cd"), "1");
    EXPECT_EQ(dm.login.PointMenuPlan, "00000000000001");
}

// Runs the choices one after another on the same database and names the tables that lost rows.
// This catches a choice that clears too much as well as one that clears too little.
TEST_F(DataClearingTest, EachSmallChoiceTouchesOnlyItsOwnTables)
{
    FillEmptyTables();
    // The names stand in alphabetical order with a space after each, because the string compared
    // with them is built from a std::map in key order. The log comes last: a clearing leaves an
    // entry of its own, so a log of one row would be emptied and stand at one again, and wouldn't
    // count as shrunk.
    const std::vector<std::pair<Clearing, std::string>> cases = {
        {Clearing::Reasons, "c_mdyy c_tcyy c_zcyy c_zzyq "},
        {Clearing::SpecialPrices, "c_tjcp "},
        {Clearing::Operators, "c_czy c_czyqx "},
        {Clearing::Employees, "c_tcfa c_ygbm c_yglx c_ygtc c_ygxx "},
        {Clearing::Stock, "c_bkkdwl s_djmx s_djxx "},
        {Clearing::Bookings, "c_ydcp c_ydxx "},
        {Clearing::Log, "c_xtrz "},
    };
    for (const auto &[what, tables] : cases) {
        // Counted anew for each choice, since the earlier ones have already emptied their tables.
        const Counts before = RowsOfEachTable(dm.db);
        Clear({{what}});
        std::string shrunk;
        for (const auto &[table, rows] : RowsOfEachTable(dm.db))
            if (rows < before.at(table)) shrunk += table + ' ';
        EXPECT_EQ(shrunk, tables);
    }
    // The stock rows stay and only their quantities become 0. Over no rows at all bool_and would
    // give null, so the count makes sure that there are some. PostgreSQL writes true as "t".
    EXPECT_EQ(Value("select count(*) > 0 and bool_and(kc_sl = 0) from s_kc"), "t");
    EXPECT_EQ(Value("select max(yyzd_ssbmbh) from c_yyzd"), "") << "a new department may get the code";

    // If there were one row already, the 1 expected after the clearing wouldn't show that anything
    // was dropped.
    ASSERT_NE(Value("select count(*) from c_czyqxnr"), "1");
    Clear({.ticked = {Clearing::Operators}, .dropsRightsStrings = true});
    EXPECT_EQ(Value("select count(*) from c_czyqxnr"), "1");
}

// Sets times on and just beyond the ends of a range from 11:00 to 12:00, for bills, bookings and
// hand-overs at once.
TEST_F(DataClearingTest, RangesIncludeBothEnds)
{
    const QString early = Settle("A1", "100"), named = Settle("A2", "50"), kept = Settle("A3", "20");
    // Exactly the upper end. The other two bills keep the time of their settlement, far outside
    // the range, so A2 can go only by its number and A3 has to stay.
    dm.db.Execute("update c_bkjz set bkjz_jzrq = '2024-05-01 12:00' where bkjz_bh = $1", early);
    // The upper end covers its whole minute: a booking made at 12:00:59 goes, one made at 12:01:00
    // stays. Of the hand-overs, 11:00 is the lower end and goes, while 10:59 and 12:01 stay. D1
    // has two dishes, so both rows have to go with their booking.
    dm.db.ExecuteScript(
        "delete from c_ydxx; delete from c_ydcp; insert into c_ydcp (ydcp_bh) values ('D1'), ('D1'), ('D2');"
        "insert into c_ydxx (ydxx_id, ydxx_tjsj, ydxx_ydcpbh) values ('1', '2024-05-01 12:00:59', 'D1'), "
        "('2', '2024-05-01 12:01:00', 'D2');"
        "insert into c_jbgl (jbgl_bh, jbgl_rq) values ('1', '2024-05-01 11:00'), ('2', '2024-05-01 10:59'), "
        "('3', '2024-05-01 12:01')");
    const ClearingChoice::Range noon{"2024-05-01 11:00", "2024-05-01 12:00"};

    Clear({{Clearing::HandoversInRange, Clearing::BookingsInRange, Clearing::OneBill, Clearing::BillsInRange},
           noon,
           noon,
           noon,
           named});

    EXPECT_EQ(Value("select string_agg(bkjz_bh, ' ') from c_bkjz"), kept);
    // Joined without a condition, each booking left is paired with each dish left. Only one of
    // each gives the single "2D2".
    EXPECT_EQ(Value("select string_agg(ydxx_id || ydcp_bh, ' ') from c_ydxx, c_ydcp"), "2D2");
    EXPECT_EQ(Value("select string_agg(jbgl_bh, ' ' order by id) from c_jbgl"), "2 3");
    const std::string range = "2024-05-01 11:00至2024-05-01 12:00，";
    // The log names bills, the one bill, bookings and hand-overs in this order, although the ticks
    // were given in another.
    EXPECT_EQ(LastLog(), "数据清理选项：清除指定时间段内账单：" + range + "清除账单：" + named.toStdString() +
                             "，清除指定时间段内预订数据：" + range + "清除指定时间段内交班记录：" + range);
}

TEST_F(DataClearingTest, ItAsksWhatGoesOfWhichDaysAndHowMany)
{
    Settle("A1", "100");
    Settle("A2", "50", mrZhao); // still owed: it stays
    // The first booking is past and counts. The second was made within the range too, but its
    // guests come in 2999, so it isn't counted.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_tjsj, ydxx_ydsj, ydxx_zt) values "
                  "('1', '2024-05-01 12:00', '2024-05-02 18:00', 1), ('2', '2024-05-01 12:00', '2999-05-02 18:00', 0)");
    const ClearingChoice::Range days{"2024-05-01 00:00", "2999-01-01 00:00"};
    const QString ends = "个：<br>2024-05-01 00:00至2999-01-01 00:00<br>";
    // Special prices are named without a number, while each range has its count, even a count of
    // 0. As the answer is Cancel, no closing message is expected.
    prompts.Expect("清除特价菜品设置<br>清除账单1" + ends + "清除预订1" + ends + "清除交班记录0" + ends +
                       "确定要进行数据清理吗？",
                   Answer::Cancel);
    DataClearing(dm).Run(
        {{Clearing::SpecialPrices, Clearing::BillsInRange, Clearing::BookingsInRange, Clearing::HandoversInRange},
         days,
         days,
         days});
}

// A wedding that didn't come has left 500 at the reception. What it has ordered stands at each of its tables.
TEST_F(DataClearingTest, ABookingWhoseDepositIsHeldStays)
{
    // Bookings 1 and 2 are two tables of the wedding, each showing the same 500. Booking 3 differs
    // in its state, 2 instead of 1, and goes in spite of its 500; booking 4 has no deposit and
    // goes as well.
    dm.db.ExecuteScript("insert into c_ydcp (ydcp_bh) values ('D1'), ('D2');"
                        "insert into c_ydxx (ydxx_id, ydxx_zh, ydxx_khmc, ydxx_tjsj, ydxx_ydsj, ydxx_zt, ydxx_ydyj, "
                        "ydxx_ydcpbh) values ('1', '1', '王先生', '2024-05-01', '2024-05-02 18:00', 1, 500, 'D1'), "
                        "('2', '1', '王先生', '2024-05-01', '2024-05-02 18:00', 1, 500, 'D1'), "
                        "('3', '1', '王先生', '2024-05-01', '2024-05-02 18:00', 2, 500, 'D1'), "
                        "('4', '', '李女士', '2024-05-01', '2024-05-02 18:00', 1, 0, 'D2')");
    const ClearingChoice choice{.ticked = {Clearing::BookingsInRange}, .bookings = {"2024-05-01", "2024-05-02"}};
    prompts.Expect(DataClearing(dm).Question(choice));
    // The deposit is named once with 500.00, not as 1000.00 for the two tables.
    prompts.Expect("数据清理已经执行完毕！<br>还留有押金的预订没有清除：王先生（500.00元）");
    DataClearing(dm).Run(choice);
    EXPECT_EQ(Value("select string_agg(ydxx_id, ' ' order by id) from c_ydxx"), "1 2");
    // The dishes D1 are still needed by bookings 1 and 2, although booking 3, which shared them,
    // is gone. D2 belonged to booking 4 alone.
    EXPECT_EQ(Value("select string_agg(ydcp_bh, ' ') from c_ydcp"), "D1");
}

// Deletes bills, bookings and hand-overs of all times and then checks that the effects remain:
// stock, the member's account and the cash in the drawer.
TEST_F(DataClearingTest, RecordsGoAndWhatTheyDidStays)
{
    Books books(dm.db);
    books.CarryForward();
    // Settles a bill of 100 of which 30 were paid ahead, so the remaining 70 go to the given
    // tender.
    const auto pay = [&](const QString &table, Tender tender) {
        Seat("KD" + table, table);
        Order("KD" + table, "红烧肉", "1", "100");
        OpenBills(dm.db).SetPrepayment({.number = "KD" + table}, Money("30"));
        dm.db.Execute(
            "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, bkkdwl_wlcbj) "
            "values ($1, '00000000000001', '00000000000001', '102', 2, 4)",
            "KD" + table);
        // Takes out of stock the same 2 that the row above records as used, so that record and
        // stock agree before the clearing.
        dm.db.Execute("update s_kc set kc_sl = kc_sl - 2 where kc_spbh = '102' and kc_ckbh = '00000000000001'");
        Settlement settlement = Load("KD" + table);
        settlement.SelectMember(SettlementLoader(dm).Member(mrZhao));
        settlement.Pay(tender, {settlement.Sums().remaining, ""});
        EXPECT_EQ(Commit(settlement), "");
    };
    dm.db.Execute("delete from c_cdmx"); // with the member prices
    dm.db.Execute("update c_hygl set m_knje = m_knje + 500 where m_bh = $1", mrZhao);
    books.CarryForward();
    pay("A1", Tender::StoredValue);
    HandOver();
    pay("A2", Tender::Cash);
    Settle("A4", "50"); // a guest without a card
    // Charged to a member and not repaid: the only bill that the clearing has to leave.
    const QString owed = Settle("A3", "20", mrZhao);
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_tjsj, ydxx_ydsj) values ('coming', $1, '2999-01-01 18:00')",
                  MinuteText());

    // Quantities in the order of their ids, as one string, so a change in any row shows.
    const QString stock = "select string_agg(kc_sl::text, ' ' order by id) from s_kc", inStock = Value(stock);
    const std::string account = Account(mrZhao);
    // Read before the clearing, to be compared with the takings reckoned afterwards, when the
    // bills behind them are gone.
    const Money inDrawer = ShiftHandover(dm).ComputeShiftTakings().HandedOver();
    const ClearingChoice::Range all{anyTime.from, anyTime.to};
    Clear({{Clearing::BillsInRange, Clearing::BookingsInRange, Clearing::Handovers}, all, all, all});

    EXPECT_EQ(Value("select string_agg(bkjz_bh, ' ') from c_bkjz"), owed);
    EXPECT_EQ(Value("select count(*) from c_bkkd"), "1");
    EXPECT_EQ(Account(mrZhao), account);
    EXPECT_EQ(Value(stock), inStock);
    EXPECT_EQ(inDrawer, Money("180"));
    EXPECT_EQ(ShiftHandover(dm).ComputeShiftTakings().HandedOver(), inDrawer);
    EXPECT_EQ(Value("select count(*) from c_ydxx where ydxx_id = 'coming'"), "1");
    EXPECT_EQ(books.Disagreements(Books::Stock | Books::Members | Books::Bills), "");
}

// Whoever hands over once a week still sees what came in each day.
TEST_F(DataClearingTest, EachDayKeepsWhatCameIn)
{
    // Moves a bill and its takings to noon of the same day. The two tables keep their own times,
    // so both have to be changed.
    const auto dayOf = [&](const QString &number, const QString &day) {
        dm.db.Execute("update c_bkjz set bkjz_jzrq = $2 where bkjz_bh = $1", number, day + " 12:00");
        dm.db.Execute("update c_skjl set skjl_rq = $2 where skjl_djbh = $1", number, day + " 12:00");
    };
    dayOf(Settle("A1", "100"), "2024-05-01");
    dayOf(Settle("A2", "50"), "2024-05-01");
    dayOf(Settle("A3", "20"), "2024-05-02");
    HandOver();
    Clear({{Clearing::BillsInRange}, {anyTime.from, anyTime.to}});
    // Rows would be separated by commas, so "150" also shows that the 100 and the 50 of the first
    // day have become one row.
    EXPECT_EQ(Numbers("skjl_je", "c_skjl where skjl_rq < '2024-05-02'"), "150");
    EXPECT_EQ(Numbers("skjl_je", "c_skjl where skjl_rq > '2024-05-02'"), "20");
}

TEST_F(DataClearingTest, WithoutAConnectionItDoesNotAskAgainForEachBill)
{
    for (const char *table : {"A1", "A2", "A3", "A4"}) Settle(table, "20");
    DataClearing clearing(dm);
    // Expects to be told once, with 4 of 4, so the four bills go together. Cutting the connection
    // here leaves the log entry as the next thing to be written.
    clearing.onBillDeleted = [this](int deleted, int all) {
        EXPECT_EQ(std::pair(deleted, all), std::pair(4, 4));
        database.Cut(dm.db);
    };
    const QString question = "与数据库服务器的连接已断开！<br>是否重新连接？";
    prompts.Expect("清除账单4个：<br>" + anyTime.from + "至" + anyTime.to + "<br>确定要进行数据清理吗？");
    prompts.Expect(question, Answer::Cancel); // for the log
    EXPECT_THROW(clearing.Run({{Clearing::BillsInRange}, {anyTime.from, anyTime.to}}), DatabaseError);
}

// Tries each way in which a run can be refused, cancelled or fail, and compares all row counts
// only at the end. A single deletion on the way would show.
TEST_F(DataClearingTest, WhatIsRefusedOrFailsLeavesEverything)
{
    const QString repaid = Settle("A1", "100", mrZhao);
    Repayment repayment = AllDebts();
    repayment.By(Tender::Cash).amount = Money("100");
    StoreRepayment(dm, repayment);
    const Counts before = RowsOfEachTable(dm.db);
    // Begins with "admin" but isn't that name. Further down " AdMin " is accepted, so case and
    // outer spaces don't matter, but the rest does.
    dm.login.OperatorName = "administrator";
    prompts.Expect("只有系统管理员“admin”可以进行数据清理操作！");
    EXPECT_EQ(DataClearing(dm).Run({{Clearing::Everything}}), Outcome::Refused);

    dm.login.OperatorName = " AdMin ";
    prompts.Expect("请输入要清除的账单的编号！");
    // Employees are ticked as well in these cases: a bill that can't be deleted has to stop the
    // other choices too.
    EXPECT_EQ(DataClearing(dm).Run({{Clearing::OneBill, Clearing::Employees}}), Outcome::NoBillNamed);
    prompts.Expect("该结账单号不存在！");
    EXPECT_EQ(DataClearing(dm).Run({.ticked = {Clearing::OneBill, Clearing::Employees}, .bill = "JZ0"}),
              Outcome::Refused);
    prompts.Expect("结账单[" + repaid + "]的挂账已经回款100.00元，不能进行反结账或删除！");
    EXPECT_EQ(DataClearing(dm).Run({.ticked = {Clearing::OneBill, Clearing::Employees}, .bill = repaid}),
              Outcome::Refused);
    prompts.Expect("清除所有数据，恢复初始状态<br>确定要进行数据清理吗？", Answer::Cancel);
    EXPECT_EQ(DataClearing(dm).Run({{Clearing::Everything}}), Outcome::Refused);

    // A trigger without "for each row" fires once per statement, so it raises its error even if
    // c_jbgl has no rows. The clearing then breaks off midway, and whatever it had deleted before
    // has to come back.
    dm.db.ExecuteScript("create function Jam() returns trigger language plpgsql as $$ begin raise '卡住了'; end $$;"
                        "create trigger jam before delete on c_jbgl execute function Jam()");
    prompts.Expect("清除所有数据，恢复初始状态<br>确定要进行数据清理吗？");
    prompts.Expect("卡住了");
    EXPECT_EQ(DataClearing(dm).Run({{Clearing::Everything}}), Outcome::Failed);
    EXPECT_EQ(RowsOfEachTable(dm.db), before);
}
