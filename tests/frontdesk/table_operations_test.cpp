/*
 * Plays a waiter's commands for one table, from opening it to prepaying, choosing a discount and
 * settling, through the real forms on a demonstration database. A test writes the rows it needs,
 * queues handlers with WhenShown and answers with ExpectBox, and then calls Run, whose forms the
 * handlers work with keys. A handler or expected box has to be queued before the step that brings
 * it up, so nested ones stand just above the key that opens them. Results are read back with SQL
 * as one short string. The last test builds its form directly, without a command.
 */
#include "frontdesk/desk_screens.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "screens/front/pos_commands.h"
#include "screens/staff/employee_edit.h"
#include "screens/table_service/tfagioset.h"
#include "screens/table_service/tfdeposit.h"
#include "screens/table_service/tfopentable_group.h"
#include "screens/table_service/tfreserve_confirm.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QListWidget>
#include <QTableWidget>
#include <QTimer>

namespace {

// The fixture hands this object's address to its base class, so it sits at namespace scope and
// outlives the fixtures.
BoxPrompts boxes;

// Commands as the map gives them, real forms, and keys.
class TableOperationsTest : public DataModuleTest {
protected:
    TableOperationsTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}
    // Builds the table description from the database, except for the state: that is the caller's
    // word and isn't checked against ctxx_ctzt. A test on a table with guests therefore has to
    // pass Occupied itself, and one on a booked table Reserved. The bill is looked up among those
    // with bkkd_sfzd = 1, so a closed bill isn't handed to the command.
    void Run(TableCommand code, const QString &table, TableState state = TableState::Free)
    {
        const QString bill = Value("select bkkd_bh from c_bkkd where bkkd_zctmc = $1 and bkkd_sfzd = 1", table);
        RunCommand([&] {
            commands.Run(code, {.code = Value("select ctxx_bh from c_ctxx where ctxx_mc = $1", table),
                                .displayName = table,
                                .bill = bill,
                                .state = state});
        });
    }
    // Writes the bill past the form: no tea is charged and ctxx_ctzt stays as it was. The number
    // is 'KD' plus the table's code, so a second call for the same table would repeat it.
    void OpenBillAt(const QString &table, int guests = 4)
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_fwy, bkkd_bz) "
                      "select 'KD' || ctxx_bh, ctxx_bh, ctxx_mc, $2, '1001', '靠窗' from c_ctxx where ctxx_mc = $1",
                      table, guests);
    }
    // Reads the newest bill. concat_ws skips NULL but keeps empty strings, so a field left empty
    // shows as two bars side by side: "A1|4|1002||靠窗" has no manager.
    QString Registered()
    {
        return Value("select concat_ws('|', bkkd_zctmc, bkkd_bkrs, bkkd_fwy, bkkd_yxygbh, bkkd_bz) from c_bkkd "
                     "order by id desc limit 1");
    }

    int refreshed = 0;
    PosCommands commands{dm, DeskScreens(dm), [this] { ++refreshed; }};
};

// Casting a character to Qt::Key works for digits, whose key codes equal their ASCII codes. Small
// letters have no such match.
void TypeKeys(QWidget &form, const char *digits)
{
    for (const char *digit = digits; *digit; ++digit) Press(form, Qt::Key(*digit));
}

} // namespace

TEST_F(TableOperationsTest, GuestsAreRegisteredWithAFewKeys)
{
    WhenShown<tfopentable_one>([](tfopentable_one &form) {
        TypeKeys(form, "4");
        Press(form, Qt::Key_Return);
        WhenShown<EmployeePicker>([](EmployeePicker &picker) { // opened by the first digit
            TypeKeys(picker, "002");
            SavePicture(picker, "employee_picker");
            Press(picker, Qt::Key_Return); // one is left: that's he
        });
        // This digit opens the picker and already counts as its first character: "1" here and
        // "002" there leave 1002.
        TypeKeys(form, "1");
        Type(form, "开台备注：", "靠窗");
        SavePicture(form, "tfopentable_one");
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A1");
    EXPECT_EQ(Registered(), "A1|4|1002||靠窗");
    EXPECT_EQ(refreshed, 1);
}

// A room charges tea as soon as it is open.
TEST_F(TableOperationsTest, ARoomThatWasOpenedByMistakeIsGivenUp)
{
    // Goes through the form and not through OpenBillAt, because the tea line has to be on the
    // bill.
    const auto openForFour = [this] {
        WhenShown<tfopentable_one>([](tfopentable_one &form) {
            Type(form, "宾客人数：", "4");
            Press(form, Qt::Key_F5);
        });
        Run(TableCommand::OpenForGuests, "牡丹");
    };
    // Returns three digits: the number of bills, the number of bill lines and the state of the
    // room. "000" means all is gone and the room is free, "111" that one bill with its tea still
    // occupies it.
    const auto giveUp = [this] {
        Run(TableCommand::CancelOpening, "牡丹", TableState::Occupied);
        return Value("select concat((select count(*) from c_bkkd), (select count(*) from c_bkkdmx), ctxx_ctzt) "
                     "from c_ctxx where ctxx_mc = '牡丹'");
    };
    // Right after opening, the room is given up without a question, so no box is expected. The log
    // still names the 12.00 for tea that went with it.
    openForFour();
    EXPECT_EQ(giveUp(), "000");
    EXPECT_TRUE(Value("select xtrz_nr from c_xtrz order by id desc").endsWith("，菜品金额：12.00元"));

    openForFour();
    dm.db.Execute("update c_bkkd set bkkd_jdsj = '2020-05-01 22:15'"); // guests who only had tea want to pay
    // The order matters: No has to leave the bill in place for the second round, and Yes then
    // removes it. Of the opening time, the question shows just 22:15.
    for (const auto &[answer, left] : {std::pair{Answer::No, "111"}, {Answer::Yes, "000"}}) {
        ExpectBox("餐台[牡丹]22:15开台，账单12.00元还没有结账。<br>确定要撤台吗？", answer);
        EXPECT_EQ(giveUp(), left);
    }

    openForFour();
    dm.db.Execute("update c_bkkd set bkkd_jdsj = '2020-05-01 14:00'");
    // With nothing to pay yet, the question leaves out the amount but is still asked.
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpdj = 0, bkkdmx_cpzje = 0"); // a room by the hour is priced at the end
    ExpectBox("餐台[牡丹]14:00开台，账单还没有结账。<br>确定要撤台吗？", Answer::No);
    EXPECT_EQ(giveUp(), "111");
    ExpectBox("餐台[牡丹]14:00开台，账单还没有结账。<br>确定要撤台吗？");
    EXPECT_EQ(giveUp(), "000");

    openForFour();
    // One consumed item turns the question into a refusal, even though the room was opened a
    // moment ago.
    dm.db.Execute("update c_bkkdmx set bkkdmx_ycphcsl = 1"); // they have had some tea
    ExpectBox("餐台[牡丹]已经存在消费项目，不允许取消开台！");
    EXPECT_EQ(giveUp(), "111");
}

TEST_F(TableOperationsTest, AMinimumChargeIsForEachGuestOrForTheTable)
{
    // The update has no condition, so it reaches A1 whatever its type is. Basis 0 stands for the
    // whole table and 1 for each guest.
    for (const auto &[basis, shown] : {std::pair{0, "88.5元/每桌"}, {1, "88.5元/每人"}}) {
        dm.db.Execute("update c_ctlx set ctlx_zdxfje = 88.5, ctlx_zdxflx = $1", basis);
        WhenShown<tfopentable_one>([shown = shown](tfopentable_one &form) {
            EXPECT_TRUE(std::ranges::any_of(form.findChildren<QLabel *>(), [&](const QLabel *label) {
                return label->text() == shown;
            })) << shown;
            // Leaving with Escape opens no bill, so A1 is still free for the second round.
            Press(form, Qt::Key_Escape);
        });
        Run(TableCommand::OpenForGuests, "A1");
    }
}

TEST_F(TableOperationsTest, TheFormStaysOpenUntilNothingIsMissing)
{
    // Makes the waiter compulsory. Without this flag a table opens with none, as in the test on
    // halves of guests.
    dm.printer.WriteFlag("five", "inputwaiter", true);
    WhenShown<tfopentable_one>([](tfopentable_one &form) {
        ExpectBox("宾客人数必须大于零！");
        // Halves go to the even number, so 0.5 becomes 0 and is refused like an empty table.
        Type(form, "宾客人数：", "0.5");
        Press(form, Qt::Key_F5);
        ExpectBox("系统设置中要求：在开台时必须选择服务员工。<br>请先选择服务员工！");
        // The refused "0.5" is selected, so this key replaces it and gives 3 guests instead of
        // adding a digit.
        TypeKeys(form, "3"); // what was wrong is selected
        Press(form, Qt::Key_F5);
        WhenShown<EmployeePicker>([](EmployeePicker &picker) {
            // Return takes an employee when one is left; with three it moves the focus to the
            // list. There Space ticks the first, and two steps down the third, which gives
            // "1001,1003".
            Press(picker, Qt::Key_Return); // all three are left: on to the list
            Press(picker, Qt::Key_Space);
            Press(picker, Qt::Key_Down);
            Press(picker, Qt::Key_Down);
            Press(picker, Qt::Key_Space);
            SavePicture(picker, "employee_picker_several");
            Press(picker, Qt::Key_Return);
        });
        TypeKeys(form, "1"); // the focus is where somebody is missing
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A1");
    EXPECT_EQ(Registered(), "A1|3|1001,1003||");
}

TEST_F(TableOperationsTest, HalvesOfGuestsBecomeEven)
{
    // 2.5 goes down to 2 and 3.5 up to 4, since a half goes to the even neighbour. Each round has
    // its own table because A1 is occupied after the first.
    for (const auto &[typed, guests, table] : {std::tuple{"2.5", "2", "A1"}, {"3.5", "4", "A2"}}) {
        WhenShown<tfopentable_one>([typed = typed](tfopentable_one &form) {
            Type(form, "宾客人数：", typed);
            Press(form, Qt::Key_F5);
        });
        Run(TableCommand::OpenForGuests, table);
        EXPECT_EQ(Value("select bkkd_bkrs from c_bkkd where bkkd_zctmc = $1", table), guests);
    }
}

TEST_F(TableOperationsTest, ARegistrationIsChangedInPlace)
{
    OpenBillAt("A1");
    dm.db.Execute("update c_bkkd set bkkd_yxygbh = '1002'");
    WhenShown<tfopentable_one>([](tfopentable_one &form) {
        SavePicture(form, "tfopentable_one_change");
        // Replaces the 4 that is there: the result is 5 and not 45.
        TypeKeys(form, "5");
        WhenShown<EmployeePicker>([](EmployeePicker &picker) {
            SavePicture(picker, "employee_picker_one");
            Click(picker, "不选择");
        });
        // The last EmployeeEdit of the form is the manager's. The digit typed next opens its
        // picker, where the handler above chooses nobody, while waiter 1001 and the remark stay.
        form.findChildren<EmployeeEdit *>().back()->setFocus(); // the manager was somebody else
        TypeKeys(form, "1");
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::ChangeRegistration, "A1", TableState::Occupied);
    EXPECT_EQ(Registered(), "A1|5|1001||靠窗");
}

TEST_F(TableOperationsTest, APartyPicksItsTablesWithTheKeys)
{
    // The time is reckoned from the database clock, so the booking lies five minutes ahead
    // whenever the test runs.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj) "
                  "values ('1', 'A4', to_char(localtimestamp + '5 min', 'YYYY-MM-DD HH24:MI'))");
    WhenShown<tfopentable_group>([](tfopentable_group &form) {
        SavePicture(form, "tfopentable_group_empty");
        // Ticks A1, goes two to the right, ticks A3 and takes it back, then ticks A2 on the way
        // left. A1 and A2 remain.
        Press(form, Qt::Key_Space);
        Press(form, Qt::Key_Right);
        Press(form, Qt::Key_Right);
        Press(form, Qt::Key_Space);
        Press(form, Qt::Key_Space); // not this one after all
        Press(form, Qt::Key_Left);
        Press(form, Qt::Key_Space);
        Press(form, Qt::Key_Tab);
        WhenShown<EmployeePicker>([](EmployeePicker &picker) { Press(picker, Qt::Key_Return); });
        // Now in the list of ticked tables: two steps right lead to the waiter, where "2" opens
        // the picker with 1002 left, and one step back to the guests, where 6 is typed. Both land
        // on the first row, A1.
        Press(form, Qt::Key_Right);
        Press(form, Qt::Key_Right);
        Press(form, Qt::Key_2);
        Press(form, Qt::Key_Left);
        Press(form, Qt::Key_6);
        SavePicture(form, "tfopentable_group");
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForParty, "A1");
    // A2 keeps one guest and has no waiter. Its empty string is kept by concat_ws, hence the space
    // at the end of the expected text.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', bkkd_zctmc, bkkd_sfbd, bkkd_bkrs, bkkd_fwy), ', ' order by id) "
                    "from c_bkkd"),
              "A1 M 6 1002, A2 D 1 ");
}

TEST_F(TableOperationsTest, GuestsWhoBookedAreLetIn)
{
    // One booking over three tables: three rows tied together by the same ydxx_zh, 'A1'.
    dm.db.Execute(
        "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_zh, ydxx_khmc, ydxx_lxdh, ydxx_ygmc, ydxx_ydyj, ydxx_xfrs, "
        "ydxx_bzxx, ydxx_ydsj) select table_, table_, 'A1', '王先生', '10000000009', '王小梅', 200, 12, '生日，靠窗', "
        "to_char(localtimestamp + '5 min', 'YYYY-MM-DD HH24:MI') from unnest(array['A1', 'A2', 'A3']) table_");
    WhenShown<tfreserve_confirm>([](tfreserve_confirm &form) {
        SavePicture(form, "tfreserve_confirm");
        WhenShown<tfopentable_group>([](tfopentable_group &party) {
            SavePicture(party, "tfopentable_group_booked");
            Press(party, Qt::Key_Space); // a booked table can't be left out
            Press(party, Qt::Key_F5);
        });
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A1", TableState::Reserved);
    EXPECT_EQ(Value("select string_agg(bkkd_zctmc, ' ' order by id) from c_bkkd"), "A1 A2 A3");

    // Bills, table states and the booking all go back to the start; otherwise the second half
    // would find the tables opened and the booking used.
    dm.db.ExecuteScript("delete from c_bkkd; update c_ctxx set ctxx_ctzt = 0; update c_ydxx set ydxx_zt = 0");
    WhenShown<tfreserve_confirm>([](tfreserve_confirm &form) {
        WhenShown<tfopentable_one>([](tfopentable_one &guests) { Press(guests, Qt::Key_F5); });
        Click(form, "普通宾客开台(不考虑当前预订信息)");
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A2", TableState::Reserved);
    EXPECT_EQ(Value("select string_agg(bkkd_zctmc, ' ') from c_bkkd"), "A2") << "others sit where they were led to";
}

// They come early, and at their second table the guests before them still sit.
TEST_F(TableOperationsTest, ABookedTableThatIsStillTakenIsOpenedLaterForItsParty)
{
    // Twenty guests over three tables make 7, 7 and 6, the remainder going to the first ones. The
    // 200 paid ahead is to appear once, at the host's table.
    dm.db.ExecuteScript(
        "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_zh, ydxx_khmc, ydxx_ydyj, ydxx_xfrs, ydxx_ydcpbh, ydxx_ydsj) "
        "select table_, table_, 'A1', '王先生', 200, 20, 'YC1', "
        "to_char(localtimestamp + '5 min', 'YYYY-MM-DD HH24:MI') from unnest(array['A1', 'A2', 'A3']) table_;"
        "insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl) values ('YC1', '0201', 2)");
    OpenBillAt("A2", 3);
    // Shows open bills as table and group mark, guests, prepayment and dishes. A bill without
    // dishes gives NULL in the inner query, which concat_ws drops, so "A2* 3 0" ends there.
    const auto bills = [this] {
        return Value("select string_agg(concat_ws(' ', bkkd_zctmc || bkkd_sfbd, bkkd_bkrs, trim_scale(bkkd_yjje), "
                     "(select string_agg(bkkdmx_cpmc, ',') from c_bkkdmx where bkkdmx_bh = bkkd_bh)), ', ' "
                     "order by id) from c_bkkd where bkkd_sfzd = 1");
    };
    WhenShown<tfreserve_confirm>([](tfreserve_confirm &form) {
        ExpectBox("餐台[A2]已经被其他操作员开台占用！");
        WhenShown<tfopentable_group>([](tfopentable_group &party) { Press(party, Qt::Key_F5); });
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A1", TableState::Reserved);
    EXPECT_EQ(bills(), "A2* 3 0, A1M 7 200 凉拌黄瓜, A3D 6 0 凉拌黄瓜");

    // Closing the bill of the earlier guests frees A2 and takes them out of bills() as well.
    dm.db.ExecuteScript("update c_bkkd set bkkd_sfzd = 0 where bkkd_zctmc = 'A2'");
    WhenShown<tfreserve_confirm>([](tfreserve_confirm &form) {
        SavePicture(form, "tfreserve_confirm_rest");
        // One table of the party is left, so the form for a single table comes up. It still joins
        // the group as D, with its share of 7 guests and no second prepayment.
        WhenShown<tfopentable_one>([](tfopentable_one &guests) { Press(guests, Qt::Key_F5); });
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::OpenForGuests, "A2", TableState::Reserved);
    EXPECT_EQ(bills(), "A1M 7 200 凉拌黄瓜, A3D 6 0 凉拌黄瓜, A2D 7 0 凉拌黄瓜") << "the host settles them all";
}

TEST_F(TableOperationsTest, APrepaymentReplacesTheOneBefore)
{
    OpenBillAt("A1");
    dm.db.Execute("update c_bkkd set bkkd_yjje = 100");
    WhenShown<tfdeposit>([](tfdeposit &form) {
        SavePicture(form, "tfdeposit");
        Type(form, "宾客预存：", "-50");
        ExpectBox("预付金额不能为负数！");
        Press(form, Qt::Key_F5);
        Type(form, "宾客预存：", "50");
        // The amount typed is the new total: from 100 to 50 means 50 to hand back. No leaves the
        // form open, so F5 can ask again.
        ExpectBox("[现金]预付由100.00元减为50.00元。<br>确定已将50.00元退还宾客吗？", Answer::No);
        Press(form, Qt::Key_F5);
        ExpectBox("[现金]预付由100.00元减为50.00元。<br>确定已将50.00元退还宾客吗？");
        Press(form, Qt::Key_F5);
    });
    Run(TableCommand::Prepay, "A1", TableState::Occupied);
    EXPECT_EQ(Value("select bkkd_yjje from c_bkkd"), "50.0000");

    // Whoever meant to add 20 and presses Enter twice has changed nothing.
    std::vector<BoxKind> asked;
    // Records the kind of each box and cancels it. 20 is below the 50 already paid, so one Caution
    // comes up, and Escape afterwards brings no other.
    AnswerBoxesWith([&](BoxKind kind, const QString &) {
        asked.push_back(kind);
        return BoxAnswer::Cancelled;
    });
    WhenShown<tfdeposit>([](tfdeposit &form) {
        Type(form, "宾客预存：", "20");
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_Escape);
    });
    Run(TableCommand::Prepay, "A1", TableState::Occupied);
    EXPECT_EQ(asked, std::vector{BoxKind::Caution});
}

TEST_F(TableOperationsTest, APrepaymentNamesItsWayToPay)
{
    OpenBillAt("A1");
    // Types the fields in the order given, checks the total on show and returns the entries of
    // c_skjl as way:amount, oldest first. 2 is the bank card and 0 is cash.
    const auto prepay = [&](std::initializer_list<std::pair<const char *, const char *>> typed, const char *total) {
        WhenShown<tfdeposit>([=, typed = std::vector(typed)](tfdeposit &form) {
            for (const auto &[field, text] : typed) Type(form, field, text);
            SavePicture(form, "prepayment_ways");
            EXPECT_EQ(std::ranges::count(form.findChildren<ShownText *>(), QString("预付合计：%1 元").arg(total),
                                         &ShownText::Value),
                      1);
            Press(form, Qt::Key_F5);
        });
        Run(TableCommand::Prepay, "A1", TableState::Occupied);
        return Value("select string_agg(concat(skjl_fkfs, ':', trim_scale(skjl_je)), ' ' order by id) from c_skjl");
    };
    EXPECT_EQ(prepay({{"宾客预存：", "200"}, {"付款方式：", "银行卡"}}, "200"), "2:200")
        << "what was typed first stays";
    // Confirming without a change adds no entry.
    EXPECT_EQ(prepay({}, "200"), "2:200") << "it shows the 200 that are there";
    // Amounts count for each way to pay: 200 in cash is new next to 200 by card, and the total is
    // 400.
    EXPECT_EQ(prepay({{"宾客预存：", "200"}, {"付款方式：", "现金"}}, "400"), "2:200 0:200") << "also the same amount";
    ExpectBox("[银行卡]预付由200.00元减为150.00元。<br>确定已将50.00元退还宾客吗？");
    // Going to cash and back books nothing there. The card falls from 200 to 150, entered as -50,
    // and 200 + 200 - 50 gives the 350 on the bill.
    EXPECT_EQ(prepay({{"付款方式：", "现金"}, {"付款方式：", "银行卡"}, {"宾客预存：", "150"}}, "350"),
              "2:200 0:200 2:-50");
    EXPECT_EQ(Value("select trim_scale(bkkd_yjje) from c_bkkd"), "350");
}

TEST_F(TableOperationsTest, APrepaymentThatAnotherStationTookMeanwhileStays)
{
    OpenBillAt("A1");
    // The amount changes after the form has been opened, so the form still goes by the old one
    // when it saves.
    WhenShown<tfdeposit>([&](tfdeposit &form) {
        dm.db.Execute("update c_bkkd set bkkd_yjje = 70"); // a lost connection had freed the table
        Type(form, "宾客预存：", "100");
        ExpectBox("预付金额已被其他操作员改为70.00元，本次操作没有保存。请退出后重新操作！");
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_Escape);
    });
    Run(TableCommand::Prepay, "A1", TableState::Occupied);
    // The sum over no entries is NULL, which concat leaves out. Plain "70" therefore proves both
    // that the other station's amount stands and that nothing was entered here.
    EXPECT_EQ(Value("select concat(trim_scale(bkkd_yjje), (select sum(skjl_je) from c_skjl)) from c_bkkd"), "70");
}

TEST_F(TableOperationsTest, EnterSettlesNoFishThatNobodyHasWeighed)
{
    OpenBillAt("A1");
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_sfxycz) "
                  "select bkkd_bh, '清蒸鲈鱼', 1, 1, 1 from c_bkkd");
    QStringList asked;
    // The fish still to be weighed has to be asked about as Unlikely. No ends the command there,
    // and the question comes exactly once.
    AnswerBoxesWith([&](BoxKind kind, const QString &text) {
        EXPECT_EQ(kind, BoxKind::Unlikely);
        asked << text;
        return BoxAnswer::No;
    });
    Run(TableCommand::Settle, "A1", TableState::Occupied);
    EXPECT_EQ(asked, QStringList("本单还有未处理的菜品：<br>尚未称重：清蒸鲈鱼<br>确定要继续结账吗？"));
}

TEST_F(TableOperationsTest, ADiscountPlanIsChosenInAdvance)
{
    OpenBillAt("A1");
    const QString plan = Value("select yhfa_bh from c_yhfa");
    // Opens the form anew for each call, presses the keys and returns what the bill has stored, so
    // each call starts from the choice of the one before.
    const auto choose = [&](std::initializer_list<Qt::Key> keys) {
        WhenShown<tfagioset>([keys = std::vector<Qt::Key>(keys)](tfagioset &form) {
            SavePicture(form, "tfagioset");
            for (const Qt::Key key : keys) Press(form, key);
        });
        Run(TableCommand::PresetDiscount, "A1", TableState::Occupied);
        return Value("select bkkd_yhfabh from c_bkkd");
    };
    EXPECT_EQ(choose({Qt::Key_Return}), ""); // nothing was preset, nothing is chosen
    EXPECT_EQ(choose({Qt::Key_End, Qt::Key_Return}), plan);
    EXPECT_EQ(choose({Qt::Key_Return}), plan);
    // The row above the plan is a choice of its own: it stores "*", unlike the empty string of a
    // bill where nothing was chosen.
    EXPECT_EQ(choose({Qt::Key_Up, Qt::Key_F5}), "*");

    // A dish with bkkdmx_sfxy = 1 keeps its agreed price, and the form has to say so once, by
    // name.
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cphcsl, bkkdmx_sfxy) "
                  "select bkkd_bh, '婚宴', 1, 1 from c_bkkd");
    WhenShown<tfagioset>([](tfagioset &form) {
        SavePicture(form, "tfagioset_agreed");
        EXPECT_EQ(std::ranges::count(form.findChildren<ShownText *>(), QString("预订时约定了价格，不参加优惠：婚宴"),
                                     &ShownText::Value),
                  1);
        Press(form, Qt::Key_Escape);
    });
    Run(TableCommand::PresetDiscount, "A1", TableState::Occupied);
}

TEST_F(TableOperationsTest, WhetherAnOrderFollowsIsRemembered)
{
    const QString caption = "开台后，开始为宾客点菜";
    // The first round ticks the box and the second leaves it alone, yet both must report an order.
    // Turned round, the second round would prove nothing about remembering.
    for (const bool ticksIt : {true, false}) {
        bool ordersNext = false;
        const RegistrationTask task{RegistrationTask::NewGuests,
                                    "A1",
                                    "A1",
                                    {},
                                    true,
                                    [&](const Registration &guests) {
                                        ordersNext = guests.orderNext; }};
        WhenShown<tfopentable_one>([&](tfopentable_one &form) {
            if (ticksIt) Click(form, caption);
            SavePicture(form, "tfopentable_one_new");
            Press(form, Qt::Key_F5);
        });
        EXPECT_EQ(tfopentable_one(task).Run(), RegistrationEnd::Accepted);
        EXPECT_TRUE(ordersNext);
    }
}
