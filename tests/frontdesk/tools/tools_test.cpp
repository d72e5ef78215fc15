/*
 * Exercises the tools reached from the main window: sibling programs, rights, the log, data
 * clearing, feedback and the about window. Expected boxes and window handlers are registered
 * first, then the entry is clicked or its key pressed. Results are read from the database, from a
 * file written by a started program, or from a local mail server.
 */
#include "core/presence.h"
#include "frontdesk/tools/log_record.h"
#include "frontdesk/tools/tfabout.h"
#include "frontdesk/tools/tfgetbackinfo.h"
#include "frontdesk/tools/tfview_log.h"
#include "screens/front/clearing/tfcleardb.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/eventually.h"
#include "tests/support/mail_server.h"

#include <QCheckBox>

using ToolsTest = FrontDeskTest;

TEST_F(ToolsTest, ASiblingProgramGetsATokenThatWorksOnce)
{
    ExpectBox("系统中尚未安装[会员管理]模块，此处无法打开！");
    Click(Main(), "会员管理");
    ExpectBox("系统中尚未安装[吧台零售]模块，此处无法打开！");
    Click(Main(), "吧台零售");
    ExpectBox("[软件使用指南]文件不存在，此处无法打开！");
    Press(Main(), Qt::Key_F1);

    // A shell script takes the place of the sibling program and notes its first argument and the
    // token from its environment. It writes to "telling" and renames that to "told", so the
    // waiting test can't open a half-written file. The relative names require the program to be
    // started in this folder.
    QFile program(folder.filePath("stockroom")), told(folder.filePath("told"));
    ASSERT_TRUE(program.open(QIODevice::WriteOnly));
    program.write("#!/bin/sh\necho \"$1 $HAND_OVER_TOKEN\" > telling && mv telling told\n");
    program.close();
    program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    Click(Main(), "库存管理");
    ASSERT_TRUE(Eventually([&] { return told.open(QIODevice::ReadOnly); }));
    const QStringList words = QString(told.readAll()).trimmed().split(' ');
    EXPECT_EQ(words.first(), "默认营业站点||admin");
    // Taking the token uses it up: the same word succeeds once and fails the second time. Each
    // attempt has its own connection, as another program would.
    EXPECT_TRUE(TakeOperator(*database.Connect(), words.last(), stockModule));
    EXPECT_FALSE(TakeOperator(*database.Connect(), words.last(), stockModule));
}

TEST_F(ToolsTest, EachToolAsksForItsRight)
{
    Main();
    // The rights are taken away after the main window is open, so a refusal shows that they are
    // looked up at the click.
    dm.login.OperatorRightsGroup = "none";
    dm.login.RightsCyqt.clear();
    const auto refusal = [](const QString &right) { ExpectBox("当前操作员不具备[" + right + "]的操作权限！"); };
    for (const auto &[entry, right] : {std::pair{"增强型计算器", "打开计算器"},
                                       {"便签记录", "便签管理"},
                                       {"数据清理", "软件数据清理"},
                                       {"系统日志", "查看系统日志"}}) {
        refusal(right);
        Click(Main(), entry);
    }
    for (const char *button : {"会员管理", "宴席预订"}) {
        refusal(button);
        Click(Main(), button);
    }
    // The key must meet the same refusal as the menu entry for notes.
    refusal("便签管理");
    Press(Main(), Qt::Key_F4);
}

TEST_F(ToolsTest, TheLogIsSearchedReadAndClearedByTheDay)
{
    Main();
    // The two rows lie at the edges of the day: yesterday 23:59 must stay outside the period, and
    // today 23:59:59 inside it.
    dm.db.Execute(
        "insert into c_xtrz (xtrz_rq, xtrz_lx, xtrz_nr, xtrz_czy) "
        "values (current_date - 1 || ' 23:59', '退菜', 'old', 'admin'), (current_date || ' 23:59:59', '退菜', 'A1 红烧肉', "
        "'小王')");
    WhenShown<tfview_log>([&](tfview_log &log) {
        const auto found = [&](const QString &text) {
            Type(log, "输入日志内容查询：", text);
            Press(log, Qt::Key_Return);
            return log.GetGrid().GetRows().size();
        };
        // The search ignores case and takes LIKE wildcards: in "A1 红烧肉" the "_" stands for "1" and
        // the "%" for " 红烧". A lone backslash, the escape character of LIKE, must find nothing
        // instead of failing. The empty search finds two rows, the dish and the login, but not
        // yesterday's.
        EXPECT_EQ(found("a_%肉"), 1u);
        EXPECT_EQ(found("系统登录"), 1u);
        EXPECT_EQ(found("\\"), 0u);
        EXPECT_EQ(found(""), 2u);
        SavePicture(log, "log");
        WhenShown<LogRecord>([](LogRecord &record) {
            SavePicture(record, "log-record");
            Press(record, Qt::Key_Escape);
        });
        DoubleClickCell(log, "A1 红烧肉");
        // Choosing the operator narrows the list without Return; the login entry remains, as the
        // dish belongs to another operator.
        Type(log, "操作员：", "admin");
        EXPECT_EQ(log.GetGrid().GetRows().size(), 1u);

        dm.login.OperatorName = "小王";
        ExpectBox("只有系统管理员“admin”可以进行日志清理操作！");
        Click(log, "清除日志");
        dm.login.OperatorName = "admin";
        ExpectBox("确定要删除当前时间段内的日志记录吗？");
        ClickInMenu(log.GetGrid(), "清除日志");
        Click(log, "退出");
    });
    Click(Main(), "系统日志");
    const QString today = QDate::currentDate().toString(Qt::ISODate);
    // Yesterday's row survives, and the clearing leaves an entry of its own with the period it
    // covered.
    EXPECT_EQ(Value("select string_agg(xtrz_nr, ' ' order by id) from c_xtrz"),
              "old 清理" + today + "至" + today + "的日志记录");
}

TEST_F(ToolsTest, AWideClearingTakesThePlaceOfNarrowOnesAndTheDeskStartsAfterIt)
{
    WhenShown<tfclearDB>([](tfclearDB &form) {
        // Gives one letter for each check box, in the order findChildren returns them: x is
        // ticked, o is free and - is disabled.
        const auto boxes = [&] {
            std::string states;
            for (const QCheckBox *box : form.findChildren<QCheckBox *>())
                states += box->isChecked() ? 'x' : box->isEnabled() ? 'o' : '-';
            return states;
        };
        for (const char *box : {"清除指定时间段内预订数据", "清除全部预订信息", "清除全部交班记录", "清除账单  ："})
            Click(form, box);
        // Four boxes were clicked but three are ticked: the narrower booking choice gives way to
        // the one for all bookings.
        EXPECT_EQ(boxes(), "ooooooooxx-x-o");
        SavePicture(form, "clean-up");
        ExpectBox("请输入要清除的账单的编号！");
        Click(form, "开始清理");
        EXPECT_EQ(form.focusWidget()->objectName(), "bill");

        Click(form, "保留操作员、员工、会员信息，清除其它数据");
        // The wide choice unticks and disables the other thirteen. Unticking it frees them again
        // but doesn't bring back their earlier ticks.
        EXPECT_EQ(boxes(), "-x------------");
        Click(form, "保留操作员、员工、会员信息，清除其它数据");
        EXPECT_EQ(boxes(), "oooooooooooooo");
        Click(form, "清除所有数据，恢复初始状态");
        ExpectBox("清除所有数据，恢复初始状态<br>确定要进行数据清理吗？");
        ExpectBox("数据清理已经执行完毕！");
        Click(form, "开始清理");
        Press(form, Qt::Key_Escape);
    });
    Click(Main(), "数据清理");
    EXPECT_EQ(Value("select count(*) from c_ctxx"), "1");
    // A second main window opens on the cleared data; an empty "problem" label means that it found
    // nothing to complain about.
    TFmain next(dm);
    next.Open();
    EXPECT_EQ(next.findChild<QLabel *>("problem")->text(), "");
}

TEST_F(ToolsTest, FeedbackReachesTheMakerEnciphered)
{
    MailServer server;
    // The client has to accept the local server's certificate before anything can be sent over an
    // encrypted connection.
    server.TrustCertificate();
    Settings account("feedback.ini");
    WhenShown<TFgetbackinfo>([&](TFgetbackinfo &form) {
        Type(form, "反馈内容：", "  ");
        ExpectBox("请填写[反馈内容]后，再进行提交！");
        Press(form, Qt::Key_F5);
        Type(form, "反馈内容：", "希望增加外卖");
        ExpectBox("尚未设置接收反馈的邮箱，反馈无法提交！<br>请直接与软件厂家联系。");
        Press(form, Qt::Key_F5);

        // The account is written while the form is open, so the form has to read it when
        // submitting, not when opening.
        for (const auto &[key, value] : {std::pair{"key", "12345678"},
                                         {"host", "354dab80d10af81e9b43e4285f650be9"},
                                         {"mailbox", "f1381be6e832154048154421e33655ff6264d0e3c82d7b13"},
                                         {"password", "964b2f5506e3cc5f"},
                                         {"exponent", "65537"},
                                         {"modulus", "340282366920938460843936948965011886881"}})
            account.WriteText("feedback", key, value);
        account.WriteNumber("feedback", "port", server.Port());
        SavePicture(form, "feedback");
        for (int time = 0; time < 2; ++time) {
            ExpectBox("非常感谢您的反馈！祝您工作顺利！");
            Click(form, "提交反馈(F5)");
        }
        Press(form, Qt::Key_Escape);
    });
    Click(Main(), "意见反馈");
    ASSERT_TRUE(Eventually([&] { return server.Received().size() == 2; }));
    // The text must arrive as one run of at least 80 letters, digits, "+" or "/", which the
    // Chinese sentence typed above could not match in the clear.
    EXPECT_TRUE(
        server.Received().last().contains(QRegularExpression("^maker@example.test\\|问题反馈1\\|[\\w+/]{80,}$")));
    EXPECT_FALSE(account.Text("feedback", "key").contains("12345678"));

    WhenShown<Tfabout>([](Tfabout &about) {
        SavePicture(about, "about");
        Press(about, Qt::Key_Return);
    });
    Click(Main(), "软件信息");
}
