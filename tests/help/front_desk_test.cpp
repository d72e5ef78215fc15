/*
 * Plays through a working day at the front desk as the help pages tell it, taking their pictures
 * on the way and checking the bills in the database at turning points. InNextWindow registers what
 * to do in a window before the key or click that opens it, and is nested where that window opens
 * another. Within a test the steps build on each other, so an order, a move or a payment can't be
 * left out without changing what follows.
 */
#include "tests/help/help_test.h"
#include "tests/support/questions.h"

namespace {

class FrontDeskHelpTest : public HelpTest {
protected:
    FrontDeskHelpTest()
    {
        // Written before the main window is built, so that the window finds the setting when it
        // starts.
        dm.system.WriteNumber("viewstyle", "MainBorder", 2);
        desk = std::make_unique<TFmain>(dm);
        desk->Open();
        Show(*desk);
    }
    void Choose(const QString &table, Qt::MouseButton button = Qt::LeftButton)
    {
        // The base class has to be named, as this method hides the one it calls.
        HelpTest::Choose(*desk, table, button);
    }

    std::unique_ptr<TFmain> desk;
};

} // namespace

TEST_F(FrontDeskHelpTest, GuestsAreSeatedServedMovedAndSettled)
{
    Choose("A3");
    SavePicture(*desk, "map");

    Choose("A1");
    InNextWindow([](QWidget &form) {
        // Four guests are entered here, and the 4 comes back in the bill checked at the end of the
        // test.
        Enter(form, "4");
        SavePicture(form, "opening");
        Press(form, Qt::Key_F5);
    });
    Press(*desk, Qt::Key_F8);

    InNextWindow([](QWidget &order) {
        // Dishes can be entered by pinyin initials or by number: "ngb" is 南瓜饼, which is given away
        // in the next order.
        for (const char *dish : {"gbjd", "0305", "lbhg", "0501", "ngb"}) Enter(order, dish);
        DoubleClickCell(order, "皮蛋豆腐");
        SavePicture(order, "ordering");
        Press(order, Qt::Key_F5);
    });
    Press(*desk, Qt::Key_F9);

    InNextWindow([](QWidget &order) {
        // The dish is looked up in the list of ordered dishes, not in the whole window, where its
        // name may also stand on the menu.
        QWidget &ordered = *order.findChild<QWidget *>("order");
        ClickCell(ordered, "南瓜饼");
        InNextWindow([](QWidget &form) {
            Type(form, "赠菜原因：", "老顾客");
            Press(form, Qt::Key_F5);
        });
        // F4 gives the selected dish away and Delete returns it. Each asks for a reason, so the
        // answer is registered first; the F5 further down then closes the order.
        Press(order, Qt::Key_F4);
        ClickCell(ordered, "红烧肉");
        InNextWindow([](QWidget &form) {
            Type(form, "退菜原因：", "点错了");
            SavePicture(form, "return");
            Press(form, Qt::Key_F5);
        });
        Press(order, Qt::Key_Delete);
        Press(order, Qt::Key_F5);
    });
    Press(*desk, Qt::Key_F9);

    Choose("A1", Qt::RightButton);
    Click(*desk, "调换餐台");
    // The change form is part of the main window, not a dialog in front of it, so the new table
    // can be picked on the map while it is open.
    QWidget &change = *desk->findChild<QWidget *>("tfchangetable");
    Choose("A4");
    SavePicture(change, "table_change");
    Click(change, "确定(F5)");

    Choose("A4", Qt::RightButton);
    LookAtNextWindow("merging");
    Click(*desk, "合并账单");

    Choose("A3");
    InNextWindow([](QWidget &till) {
        // A3 is charged to a member: F3 in the till opens the member list, and confirming there
        // asks for the amount. The answers are nested in that order. The bill then carries an
        // amount owed, by which the check below finds it.
        InNextWindow([](QWidget &members) {
            Enter(members, "800005");
            ConfirmNextWindow(); // the amount
            Press(members, Qt::Key_F5);
        });
        Press(till, Qt::Key_F3);
        InNextWindow([](QWidget &question) { Press(question, Qt::Key_Return); });
        Press(till, Qt::Key_F5);
    });
    Press(*desk, Qt::Key_F5);
    EXPECT_EQ(Value("select bkjz_ctmclb from c_bkjz where bkjz_gzje > 0 order by id desc"), "A3");

    Choose("A4");
    InNextWindow([](QWidget &till) {
        // The guest hands over 100 for a bill of 88, so 12 is given back. The bill names A4
        // although the guests sat down at A1, because the table was changed. trim_scale drops
        // trailing zeros, so that 88.00 compares as "88".
        QTest::keyClicks(till.focusWidget(), "100");
        SavePicture(till, "settlement");
        InNextWindow([](QWidget &question) { Press(question, Qt::Key_Return); });
        Press(till, Qt::Key_F5);
    });
    Press(*desk, Qt::Key_F5);
    EXPECT_EQ(Value("select concat_ws(' ', bkjz_ctmclb, bkjz_bkrs, trim_scale(bkjz_xjfk), trim_scale(bkjz_zlje)) "
                    "from c_bkjz order by id desc"),
              "A4 4 88 12");
}

TEST_F(FrontDeskHelpTest, DebtsAreRepaidABillIsReversedAndTheShiftHandedOver)
{
    // Takes the newest bill with an amount still owed, whichever it is, and follows it by its
    // number.
    const QString charged = Value("select bkjz_bh from c_bkjz where bkjz_gzje > 0 order by id desc");
    InNextWindow([&](QWidget &debts) {
        ClickCell(debts, charged, "选择");
        SavePicture(debts, "debts");
        InNextWindow([&](QWidget &form) {
            // More cash is offered than is owed, but the question names just the debt as repaid.
            // Its text is built from the bill itself, so the test doesn't depend on the amount.
            Type(form, "现金支付：", "2000");
            ExpectBox(
                Value("select concat('会员[', m_mc, ']欠款', round(bkjz_gzje, 2), '元，本次回款', round(bkjz_gzje, 2), "
                      "'元。<br>确定对以下欠款账单:<br>', bkjz_bh, '<br>进行回款吗？') "
                      "from c_bkjz join c_hygl on m_bh = bkjz_hybh where bkjz_bh = $1",
                      charged));
            Press(form, Qt::Key_F5);
        });
        Click(debts, "回款");
        Click(debts, "退出");
    });
    Click(*desk, "挂账回款");
    EXPECT_EQ(Value("select trim_scale(bkjz_gzje) from c_bkjz where bkjz_bh = $1", charged), "0");

    const QString wrong = Value("select bkjz_bh from c_bkjz where bkjz_ctmclb = 'C1' order by id desc");
    InNextWindow([&](QWidget &bills) {
        ClickCell(bills, wrong);
        SavePicture(bills, "bills");
        // A shift that is handed over stays as it is.
        if (Value("select bkjz_czy from c_bkjz where bkjz_bh = $1", wrong) == "admin") {
            ExpectBox(ReversalQuestion(dm.db, wrong));
            Click(bills, "反结账");
            EXPECT_EQ(Value("select ctxx_ctzt from c_ctxx where ctxx_bh = 'C1'"), "1");
        }
        Click(bills, "退出");
    });
    Click(*desk, "账单管理");

    InNextWindow([](QWidget &form) {
        Type(form, "上缴营业款：", "500");
        Type(form, "下放备用金：", "200");
        SavePicture(form, "handover");
        // Two windows follow the click: the question first, then the login.
        ExpectBox("确定要进行交班操作吗？");
        ConfirmNextWindow(); // the next cashier logs in
        Click(form, "确定交班");
    });
    Click(*desk, "交班管理");
    EXPECT_EQ(Value("select jbgl_jczy from c_jbgl order by id desc"), "admin");
}

TEST_F(FrontDeskHelpTest, ReportsAndSettingsAreWhereThePagesSay)
{
    InNextWindow([](QWidget &board) {
        SavePicture(board, "reports");
        // The period is set on the board before the report is opened from it, and starts 30 days
        // back so that the ranking has sales to show.
        Type(board, "查询时间：", QDate::currentDate().addDays(-30).toString("yyyy-MM-dd 00:00"));
        InNextWindow([](QWidget &report) {
            Click(report, "查询");
            SavePicture(report, "ranking");
            Click(report, "退出");
        });
        Click(board, "菜品销售排名分析");
        Click(board, "退出");
    });
    Click(*desk, "营业查询");

    InNextWindow([](QWidget &settings) {
        // The wizard is opened from within the settings and left with Escape, which leaves the
        // settings open for the next click.
        InNextWindow([](QWidget &wizard) {
            Click(wizard, "进入设置向导");
            SavePicture(wizard, "wizard");
            Press(wizard, Qt::Key_Escape);
        });
        Click(settings, "设置向导");
        Click(settings, "菜品信息设置");
        SavePicture(settings, "settings");
        Press(settings, Qt::Key_Escape);
    });
    Click(*desk, "管理设置");

    InNextWindow([](QWidget &station) {
        Type(station, "打印方式设置：", "使用小票打印机打印前台账单、寄存票据");
        Type(station, "账单小票标题：", "柳岸小馆");
        SavePicture(station, "printers");
        Click(station, "后厨单打印设置");
        // Both tabs have a field with this label, so the kitchen tab must be brought to the front
        // before typing.
        Type(station, "打印方式设置：", "使用小票打印机打印后厨单(按消费菜品类别打印到不同的后厨单上)");
        SavePicture(station, "kitchen_printers");
        Press(station, Qt::Key_Escape);
    });
    Click(*desk, "前台设置");
}
