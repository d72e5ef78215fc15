/*
 * Logs operators in at the front desk and checks who gets in, how long wrong passwords hold them
 * up, and what they can still save after being stopped, replaced or handed over. Enter() leaves
 * the operator in dm.login, and later changes are checked against him. A second connection plays
 * another computer, since being online is tied to the connection. The clock is put forward instead
 * of waiting.
 */
#include "rules/staff/login.h"

#include "core/clock.h"
#include "core/presence.h"
#include "core/rights.h"
#include "core/secrets.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/kitchen/ticket_styles.h"
#include "rules/members/card_actions.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/setup_row.h"
#include "rules/staff/money_taken.h"
#include "rules/staff/operator_rights.h"
#include "rules/staff/operators.h"
#include "tests/support/eventually.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

using Outcome = Login::Outcome;
using Occasion = Login::Occasion;

class LoginTest : public DataModuleTest {
protected:
    // Looks the operator up anew for each try, so changes made to his row by SQL in between are
    // seen.
    Outcome Enter(const QString &name, const QString &password, Occasion occasion = Occasion::Start)
    {
        return login.Enter(login.ByName(name), password, occasion);
    }
    Login login{dm, frontDeskModule};
};

TEST_F(LoginTest, ComparesTheDigestOfTheTrimmedPassword)
{
    dm.db.Execute("update c_czy set czy_mm = $1 where czy_mc = '小张'", PasswordDigest("密码a1"));
    // Letter case and blanks inside the password count; only those around it are dropped.
    for (const char *wrong : {"", "密码A1", "密码 a1"}) {
        EXPECT_EQ(Enter("小张", wrong), Outcome::WrongPassword) << wrong;
        // Ten seconds is the longest wait. Without this step the third wrong password would be
        // refused unread, as two tries in a row are all that is free.
        HouseClock::PutForward(std::chrono::seconds(10));
    }
    EXPECT_EQ(Enter("nobody", ""), Outcome::WrongPassword);
    EXPECT_EQ(Enter("小张", " 密码a1 "), Outcome::Done);
    EXPECT_EQ(dm.login.OperatorCode, "0002");
    EXPECT_FALSE(ishaveright(Module::FrontDesk, 27)); // no free discounts for cashiers
    EXPECT_TRUE(ishaveright(Module::FrontDesk, 21));
}

TEST_F(LoginTest, WhoGuessesAPasswordWaitsLongerEachTime)
{
    dm.db.Execute("update c_czy set czy_mm = $1", PasswordDigest("1234"));
    // Gives "" if the password was compared and found wrong, and the text of the refusal if it was
    // not even looked at.
    const auto guess = [&] { return RefusalOf([&] { EXPECT_EQ(Enter("小张", "1"), Outcome::WrongPassword); }); };
    const auto wait = [](int seconds) { return "密码输入错误，请等待" + QString::number(seconds) + "秒后重新输入！"; };
    EXPECT_EQ(guess() + guess(), "") << "a slip of the hand";
    // The second wrong password brings a wait of 1 second, the third 2, the eleventh 10, and there
    // it stays. The first guess of each round is refused and does not lengthen the wait; the
    // second comes after the wait and does.
    for (const int seconds : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 10, 10}) {
        EXPECT_EQ(guess(), wait(seconds));
        HouseClock::PutForward(std::chrono::seconds(seconds));
        EXPECT_EQ(guess(), "");
    }
    EXPECT_EQ(RefusalOf([&] { Enter("小张", "1234"); }), wait(10)) << "the right one, too";
    // Asking for the password elsewhere shares the count, so it is no way around the wait.
    EXPECT_EQ(RefusalOf([&] { Operators(dm.db).PasswordFits("0002", "1234"); }), wait(10));
    EXPECT_EQ(Enter("小刘", "1234"), Outcome::Done) << "nobody else has to wait";
    HouseClock::PutForward(std::chrono::seconds(10));
    EXPECT_EQ(Enter("小张", "1234"), Outcome::Done);
    // The successful login has set the count back, so two slips are free again.
    EXPECT_EQ(guess() + guess(), "");
}

// Two unknown cards are free, like two wrong passwords. After them even a valid card has to wait.
TEST_F(LoginTest, WhoTriesNumbersOfCardsWaitsToo)
{
    dm.db.Execute("update c_czy set czy_sfsbkbh = '1003' where czy_mc = '小刘'");
    EXPECT_FALSE(login.ByCard("1001") || login.ByCard("1002"));
    EXPECT_EQ(RefusalOf([&] { login.ByCard("1003"); }), "身份识别卡号输入错误，请等待1秒后重新输入！");
    HouseClock::PutForward(std::chrono::seconds(1));
    EXPECT_TRUE(login.ByCard("1003"));
}

// He gets the same answer as for a wrong password.
TEST_F(LoginTest, AStoppedOperatorStaysOutThoughAnOpenLoginStillListsHim)
{
    dm.db.Execute("update c_czy set czy_zt = 0 where czy_mc = '小张'");
    EXPECT_EQ(Enter("小张", ""), Outcome::WrongPassword);
}

// The running program learns from Follow() that its operator was stopped, and again that he may go
// on. He needs no new login for that.
TEST_F(LoginTest, WhoIsStoppedMeanwhileSavesNothingFromAnOpenWindow)
{
    ASSERT_EQ(Enter("admin", ""), Outcome::Done);
    RightsInForce rights(OperatorRights::Read(dm.db, dm.login.OperatorId));
    const auto follow = [&] { rights.Follow(OperatorRights::Read(dm.db, dm.login.OperatorId), dm.login); };
    // Books money and saves a set-up row in one transaction, so a refusal of either leaves nothing
    // behind.
    const auto save = [this] {
        Transaction change(dm.db);
        BookMoney(change, {.source = MoneySource::Bill, .document = "1", .parts = {{ShiftSum::Cash, Money::Whole(1)}}});
        SaveSetupRow(change, "c_zcyy", {}, {{"zcyy_mc", "生日"}}, {});
        change.Commit();
    };
    dm.db.Execute("update c_czy set czy_zt = 0 where czy_bh = '0001'");
    follow();
    const QString refusal = RefusalOf(save);
    EXPECT_EQ(refusal, "操作员[admin]已经停用，不能继续操作！");
    dm.db.Execute("update c_czy set czy_zt = 1 where czy_bh = '0001'");
    follow();
    EXPECT_EQ(RefusalOf(save), "");
}

// Follow() is not called here, so dm.login still looks valid and the refusal has to come from the
// operator's row in the database.
TEST_F(LoginTest, WhoIsStoppedChangesNothingBeforeHisProgramHearsOfIt)
{
    ASSERT_EQ(Enter("小张", ""), Outcome::Done);
    dm.db.Execute("insert into c_zcyy (zcyy_bh, zcyy_mc) values ('1', '生日')");
    dm.db.Execute("insert into c_tempa (djbh, cpbh, cpsl, czy) values ('1', '0503', 1, '小张')");
    const std::pair<const char *, std::function<void()>> works[] = {
        {"take money",
         [this] {
             Transaction change(dm.db);
             BookMoney(change, {.source = MoneySource::Bill, .parts = {{ShiftSum::Cash, Money::Whole(1)}}});
             change.Commit();
         }},
        {"delete a reason", [this] { RemoveSetupRow(dm.db, "c_zcyy", {"1"}); }},
        {"cancel a card", [this] { CardActions(dm.db, membersOfMemberhall).Cancel("0000000001"); }},
        {"sell a dish again", [this] { SoldOutList(dm.db).TakeOff({}); }},
        {"delete a ticket's style", [this] { TicketStyles(dm.db).Remove(TicketKind::Kitchen, "58mm小票样式"); }},
    };
    // The steps build on each other: stopped, deleted, then a new operator with the same code and
    // name. The last is in force but has another id, so a check by code or name would take him for
    // the old one.
    for (const char *end :
         {"update c_czy set czy_zt = 0 where czy_bh = '0002'", "delete from c_czy where czy_bh = '0002'",
          "insert into c_czy (czy_bh, czy_mc, czy_zt) values ('0002', '小张', 1)"}) {
        dm.db.Execute(end);
        for (const auto &[name, work] : works)
            EXPECT_EQ(RefusalOf(work), "操作员[小张]已经停用，不能继续操作！") << name << " after " << end;
    }
    // Clearing up is still allowed to him, or the dish he reserved would stay blocked.
    CloseOrder(dm);
    EXPECT_EQ(Value("select count(*) from c_tempa"), "0") << "others can sell what he had reserved";
}

TEST_F(LoginTest, AShiftEndsAtEveryStation)
{
    // Records a handover by the giver's id, as a station does when a shift ends.
    const auto handOver = [this](const char *giver) {
        dm.db.Execute("insert into c_jbgl (jbgl_bh, jbgl_jczyid) select count(*), $1 from c_jbgl",
                      login.ByName(giver)->Id());
    };
    const auto save = [this] {
        return RefusalOf([this] { dm.db.Change("update c_czy set czy_bz = czy_bz || '.' where czy_bh = '0003'"); });
    };
    handOver("小张");
    ASSERT_EQ(Enter("小张", ""), Outcome::Done);
    handOver("小刘");
    // The count of statements is kept to show below that the check costs no more after a new
    // login.
    const int usual = Statements([&] { EXPECT_EQ(save(), "") << "of an earlier shift, and of somebody else"; });
    handOver("小张");
    // Only his own handover after his login ends his shift. The one before the login and the one
    // by 小刘 did not.
    EXPECT_EQ(save(), "操作员[小张]已经交班，刚才的操作没有保存。请重新登录，再操作一次！");
    // One dot, from the first save; the refused one added nothing.
    EXPECT_EQ(Value("select czy_bz from c_czy where czy_bh = '0003'"), ".");

    EXPECT_EQ(Enter("小张", "", Occasion::ShiftChange), Outcome::OnlineAlready) << "nobody takes over from himself";
    // A new login starts a new shift, so his handover now lies before it and saving works again.
    ASSERT_EQ(Enter("小张", "", Occasion::Again), Outcome::Done);
    EXPECT_EQ(Statements([&] { EXPECT_EQ(save(), ""); }), usual);
    EXPECT_EQ(Value("select string_agg(u_name, ' ') from c_online where IsOnline(id)"), "小张");
    ASSERT_EQ(Enter("小刘", "", Occasion::Again), Outcome::Done);
    EXPECT_EQ(save(), "");
    EXPECT_EQ(Value("select string_agg(u_name, ' ') from c_online where IsOnline(id)"), "小刘");
}

// The successor has the same code and belongs to the super group, so a match by code would hand
// the old program more rights than it had. The id is what counts.
TEST_F(LoginTest, WhoWasDeletedWhileHeWasCutOffDoesNotComeBackAsHisSuccessor)
{
    ASSERT_EQ(Enter("小张", ""), Outcome::Done);
    RightsInForce rights(OperatorRights::Read(dm.db, dm.login.OperatorId));
    database.Cut(dm.db);
    const auto other = database.Connect();
    other->Execute("delete from c_czy where czy_bh = '0002'");
    other->Execute("insert into c_czy (czy_bh, czy_mc, czy_qxzbh, czy_zt) values ('0002', '店长', $1, 1)", superGroup);
    // Must be announced before the next line, whose query is the first to meet the cut connection.
    prompts.Expect("与数据库服务器的连接已断开！<br>是否重新连接？");
    rights.Follow(OperatorRights::Read(dm.db, dm.login.OperatorId), dm.login);
    EXPECT_FALSE(ishaveright(Module::FrontDesk, 21));
    EXPECT_FALSE(login.IsOwnPassword(""));
    EXPECT_EQ(GiveOperator(dm.db, dm.login.OperatorId, "", membersModule), "") << "nor in another program";
    EXPECT_TRUE(CheckLoginPresence(*other, "店长", "0002", frontDeskModule)) << "the successor can log in";
}

TEST_F(LoginTest, TheSuperGroupHasNoLimits)
{
    // These limits are stored but do not apply to the super group.
    dm.db.Execute("update c_czy set czy_kqdje = 5, czy_kdzbl = 0.9 where czy_bh = '0001'");
    ASSERT_EQ(Enter("ADMIN", ""), Outcome::Done); // names don't mind letter case
    EXPECT_EQ(dm.login.FreeAmountLimit, Money("9999999999"));
    EXPECT_EQ(dm.login.DiscountRateLimit, Rate{});
}

TEST_F(LoginTest, AnOperatorIsInOneFrontDeskAtATime)
{
    auto other = database.Connect();
    ASSERT_TRUE(CheckLoginPresence(*other, "小张", "0002", frontDeskModule));
    EXPECT_EQ(Enter("小张", ""), Outcome::OnlineAlready);
    other.reset(); // that program ended, or crashed; the server needs a moment to notice
    // Tried repeatedly, because the old presence ends only when the server has noticed the closed
    // connection.
    EXPECT_TRUE(Eventually([this] { return Enter("小张", "") == Outcome::Done; }));
}

TEST_F(LoginTest, AFailedUpgradeLetsHimTryAgain)
{
    dm.db.ExecuteScript("comment on function SplitStaff is null; "
                        "create function NoteSpecialPrice() returns integer return 0"); // which was there then
    const QString newest = Value("select max(dbver_bh) from c_dbver");
    // Makes the database look as if the steps from 22 on were still to come.
    dm.db.Execute("delete from c_dbver where dbver_bh >= 22");
    EXPECT_EQ(RefusalOf([&] { Enter("小张", ""); }), // what the 22nd step makes exists already
              "数据库没有升级成功。请把所有电脑上的程序更新到同一版本，再重新登录！");
    // With the newest version noted again there is nothing left to upgrade, and the same Login
    // object lets him in.
    dm.db.Execute("insert into c_dbver values ($1, '')", newest);
    EXPECT_EQ(Enter("小张", ""), Outcome::Done);
}

TEST_F(LoginTest, ReportsThatStayOldAreToldInOurWords)
{
    // PostgreSQL does not drop a function that a view still uses, so this report cannot be
    // replaced. Unlike a failed upgrade, that is only announced and the login goes on.
    dm.db.ExecuteScript("comment on function SplitStaff is null; "
                        "create view in_use as select * from c_p_waiter2('', '', '', '')");
    prompts.Expect("报表没有更新成功，有的报表可能打不开。<br>请把所有电脑上的程序更新到同一版本！");
    EXPECT_EQ(Enter("小张", ""), Outcome::Done);
}

TEST_F(LoginTest, WhoHandsOverGoesOffline)
{
    ASSERT_EQ(Enter("小张", ""), Outcome::Done);
    // He cannot be offered as the one who takes over from himself.
    for (const Row &offered : login.Operators("小张")) EXPECT_NE(offered.Text("czy_mc"), "小张");
    ASSERT_EQ(Enter("小刘", "", Occasion::ShiftChange), Outcome::Done);
    const auto other = database.Connect();
    // CheckLoginPresence() is true for somebody who is not yet online there, so 小张 is free again
    // and 小刘 is taken.
    EXPECT_TRUE(CheckLoginPresence(*other, "小张", "0002", frontDeskModule));
    EXPECT_FALSE(CheckLoginPresence(*other, "小刘", "0003", frontDeskModule));
}

} // namespace
