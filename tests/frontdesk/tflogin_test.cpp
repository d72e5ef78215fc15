/*
 * Plays an operator at the modal login dialog, with typed text and key presses, against a test
 * database. Each test hands its steps to WhenShown before it calls exec(), because exec() doesn't
 * return until the dialog is closed. The outcome is then read from the dialog's result and, for a
 * plain login, from dm.login and the stored settings.
 */
#include "frontdesk/tflogin.h"

#include "core/secrets.h"
#include "frontdesk/tfmain.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"

#include <QAbstractItemView>
#include <QComboBox>

namespace {

class LoginFormTest : public DataModuleTest {};

TEST_F(LoginFormTest, LogsInAndRemembersThePoint)
{
    // The point is typed by its name 露台, and its code P2 must end up in the settings.
    dm.db.Execute("insert into c_yyzd (yyzd_bh, yyzd_mc) values ('P2', '露台')");
    WhenShown<tflogin>([&](tflogin &form) {
        SavePicture(form, "login");
        Type(form, "用户名称：", "小刘");
        Type(form, "营业站点：", "露台");
        Press(form, Qt::Key_Return);
    });
    EXPECT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Accepted);
    EXPECT_EQ(dm.login.OperatorName, "小刘");
    EXPECT_EQ(dm.system.Text("shopsite", "shopsiteid"), "P2");
}

TEST_F(LoginFormTest, WhoeverChoosesHisNameTypesHisPasswordNext)
{
    WhenShown<tflogin>([](tflogin &form) {
        auto *names = form.findChild<QComboBox *>("ComboBox1");
        names->setFocus();
        names->showPopup();
        names->view()->setCurrentIndex(names->model()->index(1, 0));
        Press(*names->view(), Qt::Key_Return);
        EXPECT_EQ(names->currentText(), "小张");
        EXPECT_EQ(form.focusWidget()->objectName(), "Edit1");
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Rejected);
}

TEST_F(LoginFormTest, TheWayToTheMapTakesFewTrips)
{
    int before = 0;
    WhenShown<tflogin>([&](tflogin &form) {
        // Counted from the moment the form is up, so the queries that build it stay out of the
        // limit of 10 + 3 = 13 statements.
        before = Database::StatementCount();
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Accepted);
    TFmain main(dm);
    main.Open();
    constexpr int waitedFor = 10, inTheBackground = 3; // the ranking of the dishes, and the pane's connection
    EXPECT_LE(Database::StatementCount() - before, waitedFor + inTheBackground);
}

TEST_F(LoginFormTest, AWrongPasswordKeepsItOpen)
{
    // Without a where clause, so the password holds whichever operator the form proposes.
    dm.db.Execute("update c_czy set czy_mm = $1", PasswordDigest("1234"));
    ExpectBox("登录失败！密码不正确！");
    WhenShown<tflogin>([](tflogin &form) {
        Type(form, "登录密码：", "1243");
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_F5); // it shakes, and takes no second press meanwhile
        // WaitForMoreEvents sleeps until something happens, and the button's return to enabled
        // ends the wait.
        while (!form.findChild<QPushButton *>()->isEnabled())
            QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        Type(form, "登录密码：", "1234");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Accepted);
}

TEST_F(LoginFormTest, SettingsThatCanNotBeWrittenKeepNobodyOut)
{
    // A directory of that name can't be opened as a file, so writing the settings fails.
    ASSERT_TRUE(QDir(folder.path()).mkdir("system.ini"));
    ExpectBox("无法写入设置文件“" + folder.filePath("system.ini") + "”：文件不可读。");
    WhenShown<tflogin>([](tflogin &form) { Press(form, Qt::Key_F5); });
    EXPECT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Accepted);
}

TEST_F(LoginFormTest, AtAShiftChangeTheOneWhoLeavesIsNotOffered)
{
    WhenShown<tflogin>([](tflogin &form) {
        // findText gives -1 when no entry matches.
        for (const QComboBox *box : form.findChildren<QComboBox *>())
            if (box->objectName() == "ComboBox1") { EXPECT_EQ(box->findText("admin"), -1); }
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(tflogin(Login::Occasion::ShiftChange).exec(), QDialog::Rejected);
}

} // namespace
