/*
 * Checks how commands behave under hasty keys, errors and a lost connection. The helper windows
 * run a function given by the test when F5 is pressed, and that function counts its calls, so a
 * press that should be ignored shows as a count that is too high. Further presses are either put
 * in the event queue while the command runs or sent within the pause that ClosingKey keeps. The
 * last test cuts the database connection and checks the boxes that follow.
 */
#include "ui/forms/commands.h"

#include "core/error.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/closing_key.h"
#include "ui/forms/tfbaseform.h"
#include "ui/forms/tfdialog.h"

#include <QTimer>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

// The station's main window: F5 settles.
class Window : public QWidget {
public:
    explicit Window(std::function<void()> settle)
    {
        OnKey(this, Qt::Key_F5, std::move(settle));
        show();
        activateWindow();
    }
};

class OrderForm : public TFbaseform {
public:
    explicit OrderForm(std::function<void()> save) : TFbaseform("点菜")
    {
        auto *row = new QHBoxLayout(this);
        // accept() follows the saving, so a save that throws leaves the dialog open.
        AddMainButton(row, "保存(F5)", [this, save = std::move(save)] {
            save();
            accept();
        });
    }
};

// A press that waits in the queue, as those of an impatient operator do.
void PressLater(QWidget &window, Qt::Key key)
{
    // With the window as its context, the timer is dropped when the window is destroyed, so the
    // press never reaches a dead window.
    QTimer::singleShot(0, &window, [&window, key] { QTest::keyClick(&window, key); });
}

} // namespace

// The second press is queued from within the command and delivered while the test waits 10 ms. It
// must leave the count at 1, whereas the press after that raises it to 2.
TEST(Commands, ImpatientPressesAreIgnored)
{
    int settled = 0;
    // The function refers to the window being built. That works because it runs only on a key
    // press, after the constructor is done.
    Window main([&] {
        ++settled;
        PressLater(main, Qt::Key_F5);
    });
    Press(main, Qt::Key_F5);
    QTest::qWait(10);
    EXPECT_EQ(settled, 1);
    Press(main, Qt::Key_F5); // once it is done, a press counts again
    EXPECT_EQ(settled, 2);
}

// Both keys are waiting when the save ends. A second F5 would save twice, and Escape would turn
// Accepted into Rejected.
TEST(Commands, ADialogSavesOnceAndStaysSaved)
{
    int saved = 0;
    OrderForm form([&] {
        ++saved;
        PressLater(form, Qt::Key_F5);
        PressLater(form, Qt::Key_Escape);
    });
    WhenShown<OrderForm>([](OrderForm &shown) { Press(shown, Qt::Key_F5); });
    EXPECT_EQ(form.exec(), QDialog::Accepted);
    EXPECT_EQ(saved, 1);
}

TEST(Commands, TheKeyThatClosedAWindowIsQuietBelowIt)
{
    int settled = 0;
    Window main([&] { ++settled; });
    OrderForm form([] {});
    form.show();
    form.activateWindow();
    Press(form, Qt::Key_F5);
    main.activateWindow();

    // The first press falls within the 50 ms after the form was closed with the same key and is
    // swallowed; after 60 ms the key counts again.
    ClosingKey::Watch().SetPause(50);
    QTest::keyClick(&main, Qt::Key_F5);
    EXPECT_EQ(settled, 0);
    QTest::qWait(60);
    QTest::keyClick(&main, Qt::Key_F5);
    EXPECT_EQ(settled, 1);
}

TEST(Commands, AQuickSecondPressDoesNotAnswerTheQuestionThatTheFirstOneBrought)
{
    ShowRealBoxes();
    int paid = 0;
    Window main([&] { paid += ShowConfirmBox("确定支付[128.00]元吗？") == BoxAnswer::Confirmed; });
    WhenShown<TFdialog>([](TFdialog &question) {
        // A pause of a minute makes sure that the first press falls within it, however slow the
        // machine is. Set to 0, it lets the next press answer the question.
        ClosingKey::Watch().SetPause(60000);
        QTest::keyClick(&question, Qt::Key_F5);
        EXPECT_TRUE(question.isVisible());
        ClosingKey::Watch().SetPause(0);
        QTest::keyClick(&question, Qt::Key_F5);
    });
    Press(main, Qt::Key_F5);
    EXPECT_EQ(paid, 1);
}

// The text of an Error is meant for the operator and shown as it is. Other exceptions, such as
// out_of_range, give a general message without their own text.
TEST(Commands, ErrorsBecomeBoxes)
{
    ExpectBox("打印机没有准备好！");
    ExpectBox("程序内部出错，刚才的操作没有完成。<br>请核对后重新操作！");
    RunCommand([] { throw Error("打印机没有准备好！"); });
    ShowErrorsOf([] { throw std::out_of_range("map::at"); });
}

namespace {

BoxPrompts boxes;

class LostConnection : public DataModuleTest {
protected:
    LostConnection() : DataModuleTest(TestDatabase::Empty, &boxes) {}

    const QString question = "与数据库服务器的连接已断开！<br>是否重新连接？";
};

} // namespace

TEST_F(LostConnection, TheOperatorIsAskedOnceAndToldToTryAgain)
{
    // Within a transaction the connection is cut after the start and before the update. The plain
    // update cuts nothing itself but finds the connection broken by the earlier call.
    const auto save = [this](bool inTransaction) {
        RunCommand([&] {
            if (!inTransaction) return void(dm.db.Execute("update c_czy set czy_zt = 0"));
            Transaction change(dm.db);
            database.Cut(dm.db);
            change.Execute("update c_czy set czy_zt = 0");
        });
    };
    ExpectBox("连接中断，数据没有保存，请重试！"); // in a transaction nothing is asked
    save(true);
    ExpectBox(question, Answer::No);
    ExpectBox("与数据库服务器的连接已断开！");
    save(false);
    // After reconnecting, the operator is still told to check, as it isn't certain whether the
    // interrupted change arrived. The last save brings no box.
    ExpectBox(question);
    ExpectBox("连接曾经中断，请检查刚才的修改是否已保存！");
    save(false);
    save(false); // works as ever
}
