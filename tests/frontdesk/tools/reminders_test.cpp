/*
 * Drives the reminder list, its entry form, the pop-up and the lock screen with simulated keys and
 * clicks, then compares rows of c_tx or looks for a visible pop-up. What should happen in a window
 * or message box is registered with WhenShown or ExpectBox before the action that opens it. For
 * the pop-up, a row is inserted directly and ReminderWatch is asked to check at once, so no test
 * waits for a minute to pass.
 */
#include "frontdesk/tools/tflockscreen.h"
#include "frontdesk/tools/tfremind_add.h"
#include "frontdesk/tools/tfremindmanage.h"
#include "rules/staff/operators.h"
#include "screens/front/reminders/reminder_watch.h"
#include "screens/front/reminders/tfremind.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/eventually.h"
#include "ui/program/debug_window.h"

#include <QTableView>
#include <qpa/qwindowsysteminterface.h>

namespace {

class ReminderScreensTest : public FrontDeskTest {
protected:
    void AddReminderForEveryMinute()
    {
        dm.db.Execute(
            "insert into c_tx (tx_txfs, tx_txsj, tx_txnr, tx_czy) values (6, '每隔00小时01分 提醒一次', '查看海鲜池的水温', 'admin')");
    }
    // Skips hidden windows, so a pop-up that is closed but not yet destroyed counts as gone. The
    // null result when there is none lets Eventually use the function itself as its condition.
    static QWidget *PopUp()
    {
        for (QWidget *window : QApplication::topLevelWidgets())
            if (dynamic_cast<TFremind *>(window) && window->isVisible()) return window;
        return nullptr;
    }
    // Rows are joined in id order with a blank and fields with "|". concat_ws leaves out nulls, so
    // a missing field would shift the ones after it.
    QString Stored()
    {
        return Value(
            "select string_agg(concat_ws('|', tx_txfs, tx_txsj, tx_txdx, tx_txnr), ' ' order by id) from c_tx");
    }
};

} // namespace

TEST_F(ReminderScreensTest, RemindersAreAddedChangedAndDeleted)
{
    WhenShown<TFremindmanage>([&](TFremindmanage &list) {
        WhenShown<TFremind_add>([](TFremind_add &form) {
            // F5 is pressed three times on this form: without content, without weekdays, and then
            // complete. The first two must be refused with the form still open.
            ExpectBox("请填写提醒内容！");
            Press(form, Qt::Key_F5);
            Type(form, "提醒内容：", "盘点酒水");
            Type(form, "提醒对象：", "admin");
            Type(form, "提醒方式：", "每周提醒");
            ExpectBox("请选择每周的哪些天进行提醒！");
            Press(form, Qt::Key_F5);
            // Sunday is clicked before Tuesday, yet "2,7" is stored: Sunday counts as 7 and the
            // days are put in order. The recipient typed as admin is stored as the number 0001.
            Click(form, "周日");
            Click(form, "周二");
            form.findChild<QTimeEdit *>()->setTime({21, 30});
            SavePicture(form, "reminder-weekly");
            Press(form, Qt::Key_F5);
        });
        Click(list, "新增");
        EXPECT_EQ(Stored(), "2|每周2,7 21:30:00|0001|盘点酒水");
        // Saving an unchanged reminder must give the same row, which shows that weekdays, time and
        // recipient are read back as they were written.
        WhenShown<TFremind_add>([](TFremind_add &form) { Click(form, "保存(F5)"); });
        DoubleClickCell(list, "盘点酒水");
        EXPECT_EQ(Stored(), "2|每周2,7 21:30:00|0001|盘点酒水");
        SavePicture(list, "reminders");

        WhenShown<TFremind_add>([](TFremind_add &form) {
            Type(form, "提醒方式：", "小时提醒");
            ExpectBox("提醒时间中，分钟数值不允许小于零！");
            Click(form, "保存(F5)");
            // The 100 typed here is stored as 12 hours, and the 5 as "05".
            Type(form, "hours", "100");
            Type(form, "minutes", "5");
            SavePicture(form, "reminder-hourly");
            Click(form, "保存(F5)");
        });
        Click(list, "修改");
        EXPECT_EQ(Stored(), "6|每隔12小时05分 提醒一次|0001|盘点酒水");

        AddReminderForEveryMinute(); // of another day, so not listed
        ExpectBox("确定要删除查询到的提醒信息吗？");
        ClickInMenu(list.GetGrid(), "删除查询到的提醒");
        EXPECT_EQ(Value("select string_agg(tx_txnr, ' ') from c_tx"), "查看海鲜池的水温");
        Click(list, "退出");
    });
    Click(Main(), "事件提醒管理");
}

TEST_F(ReminderScreensTest, ADueReminderTakesNoKeysAndCanBeClosedOverADialog)
{
    AddReminderForEveryMinute();
    Main();
    ReminderWatch watch(dm);
    WhenShown<TFremindmanage>([&](TFremindmanage &dialog) {
        // Activation arrives from the window system with a delay. Without this wait the later
        // check that the dialog is still active would prove nothing.
        ASSERT_TRUE(Eventually([&] { return dialog.isActiveWindow(); }));
        watch.CheckDueReminders();
        ASSERT_TRUE(Eventually(PopUp));
        SavePicture(*PopUp(), "reminder");
        EXPECT_TRUE(dialog.isActiveWindow());
        Click(*PopUp(), "close");
        EXPECT_TRUE(Eventually([] { return !PopUp(); }));
        dialog.reject();
    });
    ShowReminderManage();
}

TEST_F(ReminderScreensTest, NothingButThePasswordGetsPastTheLockScreen)
{
    Operators(dm.db).ChangePassword("0001", "mima");
    AddReminderForEveryMinute();
    const TBaseDebug debug("餐饮前台营业");
    Main();
    ReminderWatch watch(dm);
    watch.CheckDueReminders();
    ASSERT_TRUE(Eventually(PopUp));

    WhenShown<TFlockscreen>([&](TFlockscreen &lock) {
        // Locking takes the visible pop-up away and puts its reminder back among the waiting ones,
        // so that it can return after unlocking.
        EXPECT_TRUE(Eventually([&] { return !PopUp() && watch.Waiting() == 1; }));
        for (const Qt::Key key : {Qt::Key_Escape, Qt::Key_Escape, Qt::Key_PageUp, Qt::Key_F4, Qt::Key_F1})
            Press(lock, key);
        Press(lock, Qt::Key_O, Qt::AltModifier);
        // Synchronous delivery has both close requests handled before the windows are counted. The
        // two left are the lock screen and the main window.
        QWindowSystemInterface::handleCloseEvent<QWindowSystemInterface::SynchronousDelivery>(lock.windowHandle());
        QWindowSystemInterface::handleCloseEvent<QWindowSystemInterface::SynchronousDelivery>(Main().windowHandle());
        EXPECT_EQ(std::ranges::count_if(QApplication::topLevelWidgets(), &QWidget::isVisible), 2);

        auto &password = *lock.findChild<QLineEdit *>();
        ExpectBox("解锁失败！密码不正确！");
        // Capitals are refused and the entry is left selected for retyping, while blanks around
        // the right password are accepted further down.
        TypeInto(password, "MIMA");
        Press(lock, Qt::Key_Return);
        EXPECT_TRUE(Eventually([&] { return password.hasSelectedText(); }));
        EXPECT_TRUE(lock.isVisible());
        TypeInto(password, " mima ");
        Click(lock, "解锁");
    });
    Click(Main(), "锁定屏幕");
    EXPECT_TRUE(Eventually(PopUp));
}
