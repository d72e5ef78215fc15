/*
 * Operates the relay window as a person would: switches the chain service on, is refused without a
 * password, saves, connects as a branch and switches the service off again. Labels, the log table
 * and real connections show whether each step took effect.
 */
#include "dbrelay/relay_window.h"

#include "core/auto_start.h"
#include "core/this_computer.h"
#include "rules/chain/head_office_link.h"
#include "tests/support/eventually.h"
#include "tests/support/hands.h"
#include "tests/support/ports.h"
#include "tests/support/test_database.h"

using RelayWindowTest = DataModuleTest;

TEST_F(RelayWindowTest, ServesBranchesOnceItHasAPair)
{
    dm.login = {}; // nobody logs in here
    const LinkSettings link{
        .IP = "127.0.0.1", .Port = QString::number(FreePort()), .FdName = "东店", .User = "branch", .Pass = "k7"};
    // The autostart entry is made in the test's folder, not in the user's own configuration.
    qputenv("XDG_CONFIG_HOME", ProgramFolder().toUtf8());
    RelayWindow window(dm);
    bool hasEnded = false;
    window.onExit = [&] { hasEnded = true; };
    window.Open();
    window.activateWindow();
    const auto state = [&] { return window.findChild<QLabel *>("state")->text(); };
    EXPECT_EQ(state(), "连锁服务未启用");

    Click(window, "启用连锁服务，允许分店连接");
    Type(window, "端口号：", link.Port);
    Type(window, "登录用户名：", "branch");
    // The box has to be expected before the click that opens it.
    ExpectBox("请先设置分店登录的用户名和密码！");
    Click(window, "保存并应用");
    Type(window, "登录密码：", "k7");
    Click(window, "保存并应用");
    // The newest log entry. With nobody logged in, the computer's name stands where the operator
    // would.
    EXPECT_EQ(Value("select concat_ws('|', xtrz_czy, xtrz_lx, xtrz_nr) from c_xtrz order by id desc"),
              GetComputerNameText() + "|修改连锁服务设置|登录密码已更改");
    EXPECT_EQ(state(), "连锁服务正在监听端口 " + link.Port);
    EXPECT_TRUE(HasAutoStart("dbrelay"));
    // This switch acts at once, without saving.
    Click(window, "开机时自动启动");
    EXPECT_FALSE(HasAutoStart("dbrelay"));
    const auto branch = ConnectHeadOffice(link);
    // The list follows the connection with some delay, so it is polled.
    EXPECT_TRUE(Eventually(
        [&] { return window.findChild<QPlainTextEdit *>("branches")->toPlainText() == "东店 (127.0.0.1)"; }));
    SavePicture(window, "dbrelay_service");

    Click(window, "启用连锁服务，允许分店连接");
    Click(window, "保存并应用");
    EXPECT_FALSE(ConnectHeadOffice(link));
    Click(window, "短信设置");
    SavePicture(window, "dbrelay_sms");
    ExpectBox("退出后分店将无法连接，排队的短信也不再由本程序发送。<br>确定要退出数据服务程序吗？");
    Click(window, "退出系统");
    EXPECT_TRUE(hasEnded);
}
