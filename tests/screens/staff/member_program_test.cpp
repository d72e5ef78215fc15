/*
 * Follows an operator through programs that start on their own: taking him over from the front
 * desk by a token, logging in by hand, and watching him while he works. The second connection
 * plays the front desk or another station. It registers his presence, stops him or closes his
 * shift, and the tests look at the login form, the log and what a button still does. HandOver and
 * GiveUp only prepare, so they come before the LogIn or the click they are meant for.
 */
#include "screens/staff/member_program.h"

#include "core/presence.h"
#include "core/rights.h"
#include "core/secrets.h"
#include "core/single_instance.h"
#include "screens/staff/lock_watch.h"
#include "screens/staff/operator_text.h"
#include "screens/staff/rights_watch.h"
#include "screens/staff/shift_watch.h"
#include "screens/staff/tf_u_dl.h"
#include "tests/support/eventually.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/commands.h"

class MemberProgramTest : public DataModuleTest {
protected:
    MemberProgramTest()
    {
        // Starts with nobody logged in and gives operator 0002 a known name and password.
        dm.login = {};
        dm.db.Execute("update c_czy set czy_mm = $1, czy_mc = '小李' where czy_bh = '0002'", PasswordDigest("77"));
    }
    // Leaves the token in the environment, where the program's LogIn finds it. It names the module
    // it is meant for.
    void HandOver(const QString &module)
    {
        qputenv("HAND_OVER_TOKEN", GiveOperator(*desk, zhang, "00000000000001", module).toLatin1());
    }
    static void GiveUp()
    {
        WhenShown<TF_U_dl>([](TF_U_dl &form) { Press(form, Qt::Key_Escape); });
    }
    // concat_ws leaves out nulls but keeps empty strings, so an entry without station and program
    // names ends in two bars.
    QString Log()
    {
        return Value(
            "select string_agg(concat_ws('|', xtrz_lx, xtrz_nr, xtrz_yyzdmc, xtrz_rjmc), ' ' order by id) from c_xtrz");
    }

    std::unique_ptr<Database> desk = database.Connect();
    const qint64 zhang = Value("select id from c_czy where czy_bh = '0002'").toLongLong();
};

TEST_F(MemberProgramTest, AHandedOperatorNeedsNoPasswordAndCardsExpireAfterTheirLastDay)
{
    // The comparison becomes 1 or 0: card 0000000001 expired two days ago, the others end today.
    // Cards above 0000000002 then lose their date. Only the first may count as expired, which
    // shows that card 0000000002 is still valid on its last day.
    dm.db.Execute("update c_hygl set m_yxq = (current_date - 2 * (m_bh = '0000000001')::integer)::text "
                  "where m_bh like '00000000%'");
    dm.db.Execute("update c_hygl set m_yxq = '' where m_bh > '0000000002'");
    HandOver(stockModule);
    ASSERT_TRUE(stockroomProgram.LogIn());
    EXPECT_EQ(Value("select string_agg(m_bh, ' ') from c_hygl where StateToday(m_zt, m_yxq) = 2"), "0000000001");

    // A cancelled question keeps the program running and leaves no entry, so the log below holds a
    // single 用户退出.
    ExpectBox("是否要退出该系统?", Answer::Cancel);
    EXPECT_FALSE(stockroomProgram.MayEnd());
    ExpectBox("是否要退出该系统?");
    EXPECT_TRUE(stockroomProgram.MayEnd());
    EXPECT_EQ(Log(),
              "用户登录|操作员：[小李]登录|默认营业站点|库存管理 用户退出|操作员：[小李]退出|默认营业站点|库存管理");
}

TEST_F(MemberProgramTest, AHandOverForAnotherModuleOrOfSomebodyOnlineLeadsToTheLogin)
{
    HandOver(stockModule);
    GiveUp();
    EXPECT_FALSE(bookingsProgram.LogIn());
    EXPECT_EQ(dm.login.PointName, "");

    // Now the module fits, but he counts as online there already. The station's name is taken over
    // all the same, while the operator stays empty.
    ASSERT_TRUE(CheckLoginPresence(*desk, "小李", "0002", bookingsModule));
    HandOver(bookingsModule);
    GiveUp();
    EXPECT_FALSE(bookingsProgram.LogIn());
    EXPECT_EQ(dm.login.PointName, "默认营业站点");
    EXPECT_EQ(dm.login.OperatorCode + Log(), "");
}

TEST_F(MemberProgramTest, TheLoginRefusesStrangersWrongPasswordsAndASecondPlace)
{
    ASSERT_TRUE(CheckLoginPresence(*desk, "小李", "0002", membersModule));
    // The password is right, so it is the cleared czy_zt that makes him unknown to the login.
    dm.db.Execute("update c_czy set czy_mc = '老王', czy_zt = 0, czy_mm = $1 where czy_bh = '0001'",
                  PasswordDigest("77"));
    // All attempts happen in one form, which stays open after each refusal. The last repeats the
    // one before it, with the presence at the other place removed in between.
    WhenShown<TF_U_dl>([&](TF_U_dl &form) {
        const auto enter = [&](const char *name, const char *password) {
            form.findChild<QComboBox *>()->setEditText(name);
            Type(form, "登录密码：", password);
            Press(form, Qt::Key_Return);
        };
        SavePicture(form, "member_login");
        ExpectBox("用户名称不存在，请重新输入！");
        enter("老王", "77");
        ExpectBox("用户密码不正确，请重新输入！");
        enter("小李", "78");
        ExpectBox("请选择其它用户，该用户已经登录！<br>登录在这台电脑上。");
        enter("小李", "77");
        LeavePresence(*desk, "0002", membersModule);
        enter("小李", "77");
    });
    EXPECT_TRUE(memberhallProgram.LogIn());
    EXPECT_EQ(Log(), "用户登录|操作员：[小李]登录||");
}

TEST_F(MemberProgramTest, WhoIsStoppedLosesHisRightsInTheRunningProgram)
{
    dm.db.Execute("update c_czy set czy_qxzbh = $1 where czy_bh = '0002'", superGroup);
    HandOver(membersModule);
    ASSERT_TRUE(memberhallProgram.LogIn());
    // The short interval lets the watch notice the change soon; as it does so on its own time, the
    // test waits with Eventually.
    const RightsWatch watch(dm, std::chrono::milliseconds(5));
    EXPECT_TRUE(ishaveright(Module::Members, 1));
    desk->Execute("update c_czy set czy_zt = 0 where czy_bh = '0002'");
    EXPECT_TRUE(Eventually([] { return !ishaveright(Module::Members, 1); }));
}

TEST_F(MemberProgramTest, WhoHasHandedOverAtAnotherStationLogsInAgainBeforeAnythingIsSavedHere)
{
    HandOver(membersModule);
    ASSERT_TRUE(memberhallProgram.LogIn());
    const ShiftWatch watch(membersModule);
    QWidget window;
    auto *rows = new QVBoxLayout(&window);
    auto *typed = new QLineEdit("老顾客");
    auto *button = new QPushButton("保存");
    // Appends instead of replacing, so the stored text shows how many saves got through: 老顾客 for
    // one, 老顾客老顾客 for two.
    OnClick(button, [&] { dm.db.Change("update c_hygl set m_bz = m_bz || $1 where m_kh = '800001'", typed->text()); });
    for (QWidget *part : std::initializer_list<QWidget *>{typed, button, new OperatorText}) rows->addWidget(part);
    window.show();
    const auto saved = [&] {
        Click(window, "保存");
        return Value("select m_bz from c_hygl where m_kh = '800001'");
    };
    EXPECT_EQ(saved(), "老顾客");

    // The handover is recorded from elsewhere, and the next click leads to the login. Giving up
    // there must swallow the click, so the text stays as it was.
    desk->Execute("insert into c_jbgl (jbgl_bh, jbgl_jczyid) values ('1', $1)", zhang);
    GiveUp();
    EXPECT_EQ(saved(), "老顾客");
    WhenShown<TF_U_dl>([](TF_U_dl &form) {
        SavePicture(form, "login_after_handover");
        EXPECT_EQ(form.findChild<QComboBox *>()->currentText(), "小李");
        form.findChild<QComboBox *>()->setEditText("小刘");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(saved(), "老顾客") << "the colleague looks at it first";
    EXPECT_EQ(saved(), "老顾客老顾客");
    EXPECT_EQ(window.findChild<ShownText *>()->text(), "当前操作员：小刘");
    EXPECT_EQ(Log(), "用户登录|操作员：[小李]登录|| 用户登录|操作员：[小刘]登录||");
}

TEST_F(MemberProgramTest, WhileHisFrontDeskIsLockedItTakesNothingFromHisHand)
{
    dm.login.OperatorId = 7;
    int pressed = 0;
    QWidget window;
    auto *rows = new QVBoxLayout(&window);
    auto *button = new QPushButton("删除会员");
    QObject::connect(button, &QPushButton::clicked, [&] { ++pressed; });
    rows->addWidget(button);
    window.show();
    const LockWatch watch(dm.login);
    // Counts what gets through of one click and one key press, 2 or 0, and resets the counter for
    // the next round.
    const auto tryAll = [&] {
        button->setFocus();
        Click(window, "删除会员");
        Press(window, Qt::Key_Space);
        return std::exchange(pressed, 0);
    };
    EXPECT_EQ(tryAll(), 2);
    {
        // The lock is named after operator 7 and is held until the end of this block, after which
        // his clicks count again. Operator 8 is not affected, which also shows that the watch
        // follows changes of the login.
        const SingleInstance lock(LockWatch::LockOf({.OperatorId = 7}));
        EXPECT_EQ(tryAll(), 0);
        dm.login.OperatorId = 8;
        EXPECT_EQ(tryAll(), 2) << "somebody else works here";
        dm.login.OperatorId = 7;
    }
    EXPECT_EQ(tryAll(), 2);
}
