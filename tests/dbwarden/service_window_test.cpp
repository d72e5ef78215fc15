/*
 * Works the service window as a user would: the first start, password changes, and stopping while
 * an operator is logged in. WhenShown and ExpectBox are set up before the click that brings up the
 * dialog or box. Results are read from the buttons' state and from real logins over TCP.
 */
#include "dbwarden/service_window.h"

#include "core/auto_start.h"
#include "core/presence.h"
#include "core/schema_upgrade.h"
#include "dbwarden/password_dialog.h"
#include "tests/dbwarden/suite_folder.h"
#include "tests/support/hands.h"

class ServiceWindowTest : public SuiteFolderTest {
protected:
    ServiceWindowTest() { Settings("Sys_Setup.ini").WriteNumber("SQLServer", "Port", port_); }

    static bool IsEnabled(QWidget &window, const QString &caption)
    {
        // A caption that no button bears counts as disabled.
        for (const auto *button : window.findChildren<QPushButton *>())
            if (button->text() == caption) return button->isEnabled();
        return false;
    }
    QString LoginFails(const QString &password)
    {
        // An empty result means that the login worked; the connection is closed again at once.
        try {
            MakeConnection({.Server = "127.0.0.1",
                            .Port = QString::number(port_),
                            .ServerPass = password,
                            .Database = "postgres"});
            return {};
        } catch (const Error &error) {
            return error.Text();
        }
    }
};

TEST_F(ServiceWindowTest, RunsTheEngineAndChangesItsPassword)
{
    TForm1 window;
    window.Open();
    SavePicture(window, "dbwarden_first_start");
    ASSERT_TRUE(WaitFor([&] { return IsEnabled(window, "修改密码"); }));
    SavePicture(window, "dbwarden_running");
    EXPECT_FALSE(IsEnabled(window, "启动服务"));
    EXPECT_TRUE(HasAutoStart("dbwarden"));

    struct Case {
        const char *oldPassword, *newPassword, *again, *answer;
    };
    // Holds characters with a meaning in SQL or connection strings, which must arrive as plain
    // data. The last case below has to use the same text.
    const QString quotes = "a'b\"c;\\ $1 密码";
    WhenShown<TForm2>([&](TForm2 &dialog) {
        SavePicture(dialog, "dbwarden_password");
        // The cases share one dialog and build on each other: the password is empty at first,
        // "first" after the third case and the quoted text after the last. Outer spaces don't
        // count, so " " is an empty password and " first " repeats "first".
        for (const Case &c : {
                 Case{"", "one", "two", "两次输入的密码不相同，请重新输入！"},
                 Case{"", " ", "", "新密码不能为空！"},
                 Case{"", "first", " first ", "修改完成！"},
                 Case{"", "second", "second", "原始密码不正确！"},
                 Case{"wrong", "second", "second", "用户名称或登录密码不正确！"},
                 Case{"first", "a'b\"c;\\ $1 密码", "a'b\"c;\\ $1 密码", "修改完成！"},
             }) {
            Type(dialog, "Edit1", c.oldPassword);
            Type(dialog, "Edit2", c.newPassword);
            Type(dialog, "Edit3", c.again);
            ExpectBox(c.answer);
            Click(dialog, "修改");
        }
        dialog.reject();
    });
    Click(window, "修改密码");
    EXPECT_EQ(LoginFails(quotes), "");
    EXPECT_TRUE(LoginFails("first").contains("登录密码不正确"));

    const ConnectionSettings house{.Server = "127.0.0.1", .Port = QString::number(port_), .ServerPass = quotes};
    CreateDatabase(house, false);
    auto till = MakeConnection(house);
    // The presence hangs on this connection: while it is open, stopping asks first and names the
    // operator.
    ASSERT_TRUE(CheckLoginPresence(*till, "张小姐", "0002", frontDeskModule));
    ExpectBox("正在使用系统的操作员：张小姐(餐饮前台)。<br>停止服务后，他们的电脑都不能继续工作。确定要停止吗？",
              Answer::No);
    Click(window, "停止服务");
    EXPECT_TRUE(IsEnabled(window, "停止服务"));
    // With the connection gone nobody is present, so the next click stops the engine without a
    // question.
    till.reset();
    Click(window, "停止服务");
    EXPECT_FALSE(IsEnabled(window, "停止服务"));
    SavePicture(window, "dbwarden_stopped");
    Click(window, "启动服务");
    EXPECT_TRUE(WaitFor([&] { return IsEnabled(window, "修改密码"); }));
    // The changed password has to outlast a restart.
    EXPECT_EQ(LoginFails(quotes), "");
}
