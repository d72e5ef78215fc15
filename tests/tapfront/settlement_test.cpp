/*
 * Drives the settlement and top-up windows with taps, then compares what the database holds and
 * what was printed. Work for a window or message is arranged with WhenShown or ExpectBox before
 * the tap that brings it, since that tap returns only after the window has gone; work for an inner
 * window is therefore nested in that for the outer one. The fixture's print jobs go to a temporary
 * directory, from which Printed reads them back.
 */
#include "rules/members/member_password.h"
#include "rules/receipts/print_bill.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "screens/settlement/tfsettlement_any_agio.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_plan_agio.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "tapfront/topup/tfmember_savemoney.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/tfdialog.h"
#include "ui/forms/tfinputmsg.h"

#include <QDir>
#include <QLabel>
#include <QStringDecoder>

#include <gmock/gmock.h>

using tapfront::TFmember_savemoney;
using testing::HasSubstr;

namespace {

class TouchTillTest : public TouchDeskTest {
protected:
    // paper is a member and so exists before this body runs; its path is entered as the printer,
    // so that jobs land there as files.
    TouchTillTest()
    {
        dm.printer.WriteNumber("one", "printtype", 1);
        dm.printer.WriteText("one", "printer", paper.path());
    }

    void OrderTwoDishes() // for 16 and 18
    {
        OpenAndOrder("A1", [&](QWidget &order) {
            TapDish(order, "0201");
            TapDish(order, "0202");
            Tap(order, "送单");
        });
    }

    // Reads the first file only. Both waits are needed, as a file can be there before its content
    // is. The bytes are GBK, while the expectations are UTF-8.
    std::string Printed()
    {
        const QDir tray(paper.path());
        EXPECT_TRUE(QTest::qWaitFor([&] { return !tray.entryList(QDir::Files).isEmpty(); }));
        QFile job(tray.filePath(tray.entryList(QDir::Files).value(0)));
        EXPECT_TRUE(QTest::qWaitFor([&] { return job.size() > 0; }) && job.open(QFile::ReadOnly));
        return QString(QStringDecoder("GBK").decode(job.readAll())).toStdString();
    }

    // Both at one place of the screen, in whatever window lies there then.
    static void TapTwiceQuickly(QWidget &button)
    {
        const QPoint place = button.mapToGlobal(button.rect().center());
        const auto tap = [place] {
            // Looked up anew for each tap: first the settlement screen is on top, then the
            // question which that tap has brought.
            QWindow *window = QApplication::activeModalWidget()->windowHandle();
            QTest::mouseClick(window, Qt::LeftButton, {}, window->mapFromGlobal(place));
        };
        WhenShown<TFdialog>([=](QWidget &question) {
            QPushButton &yes = *question.findChild<QPushButton *>();
            // Lays the question's first button under the finger: if it is centred at (500, 400)
            // and the tap at (900, 700), the window moves by (400, 300). Otherwise the second tap
            // might hit nothing and prove nothing.
            question.move(question.pos() + place - yes.mapToGlobal(yes.rect().center()));
            tap();
            // The quick second tap must not answer; the click below does.
            EXPECT_TRUE(question.isVisible());
            Click(question, "确认(Enter)");
        });
        tap(); // the test's clock stands still until this one has been answered
    }

    QTemporaryDir paper;
};

} // namespace

TEST_F(TouchTillTest, TwoQuickTapsAreOneSettlementWhichIsPrinted)
{
    OrderTwoDishes();
    Settle("A1", [&](QWidget &screen) {
        // One cent short of the 34 due, so refused. The 50 tapped later replaces it, as the change
        // of 16 shows.
        TapKeys(screen, "33.99");
        ExpectBox("宾客支付总金额少于应收总金额。请检查！");
        Tap(screen, "开始结账");
        TapKeys(screen, "50");
        ShowRealBoxes();
        TapTwiceQuickly(*screen.findChild<QWidget *>("Button7"));
    });
    // All rows are joined, so a second settlement would show as another pair after a blank.
    EXPECT_EQ(Value("select string_agg(trim_scale(bkjz_xjfk) || '|' || trim_scale(bkjz_zlje), ' ') from c_bkjz"),
              "34|16");
    EXPECT_THAT(Printed(), HasSubstr("餐台:A1"));
}

TEST_F(TouchTillTest, TheLastQuestionNamesWhoseCardPays)
{
    OrderTwoDishes();
    Settle("A1", [&](QWidget &screen) {
        Tap(screen, "联合结账");
        WhenShown<TFsettlement_selectmember>([&](QWidget &members) {
            TapKeys(members, "800004");
            Tap(members, "确定(F5)");
        });
        WhenShown<tfsettlement_unique_pay>([&](QWidget &payment) { Tap(payment, "确定(F5)"); });
        Tap(screen, "储值卡");
        QString number;
        // The bill's number is made at run time and has to be taken from the screen to complete
        // the expected question.
        for (const QLabel *label : screen.findChildren<QLabel *>())
            if (label->text().startsWith("JZ")) number = label->text();
        // With the member chosen the same dishes cost 30 instead of 34; of the 200 on the card 170
        // remain.
        ExpectBox(
            "<B>餐台：A1<br>应收：30　找零：0<br>会员：孙女士，储值卡支付30.00元</F><br><br>结账后的消费单，在结账当天"
            "可在“账单管理”窗口中进行“反结账”操作，来重新结账。<br><br>确定要对账单[" +
            number + "]进行结账吗？");
        Tap(screen, "开始结账");
    });
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800004'"), "170");
}

TEST_F(TouchTillTest, TheListOfAnOpenBillNamesTheTablesCode)
{
    OrderTwoDishes();
    PrintConsumptionList(dm, Value("select bkkd_bh from c_bkkd"));
    EXPECT_THAT(Printed(), HasSubstr("餐台:[A1]|A1"));
}

TEST_F(TouchTillTest, AnyDiscountIsGivenThroughTwoBoxes)
{
    OrderTwoDishes();
    Settle("A1", [&](QWidget &screen) {
        WhenShown<tfsettlement_any_agio>([&](QWidget &form) {
            // box counts the form's line edits: 0 is the discount, 1 the price. Each opens an
            // input window of its own.
            const auto set = [&](int box, const QString &keys) {
                WhenShown<TfInputMsg>([&](QWidget &input) {
                    TapKeys(input, keys);
                    Tap(input, "确定(F5)");
                });
                ClickAt(*form.findChildren<QLineEdit *>()[box], {20, 20});
            };
            ExpectBox("请选择要修改单价的菜品！");
            set(1, "20");
            ClickCell(form, "凉拌黄瓜", "单价");
            set(1, "20");
            // Both dishes must be chosen after two quick taps: the result below has 18 halved to
            // 9, though only the other dish was clicked.
            DoubleClick(form, "选择全部");
            ExpectBox("项目折扣只能是大于0小于1的数值！<br>九折请输入0.9。");
            set(0, "9");
            set(0, ".5");
            LookAt(form, "any-discount");
            Tap(form, "确定(F5)");
        });
        Tap(screen, "任意折");
        const auto look = [&](const char *name) {
            // Escape leaves the waiver and the plan without effect, so the amounts set above stay.
            return [=, this](QWidget &form) {
                LookAt(form, name);
                Press(form, Qt::Key_Escape);
            };
        };
        WhenShown<tfsettlement_free_agio>(look("waiver"));
        Tap(screen, "免单");
        WhenShown<tfsettlement_plan_agio>(look("plan"));
        Tap(screen, "方案折扣");
        // Half of 20 and half of 18 make 10 + 9, so 19 pays exactly.
        TapKeys(screen, "19");
        ShowRealBoxes();
        WhenShown<TFdialog>([&](QWidget &question) { Tap(question, "确认(Enter)"); });
        Tap(screen, "开始结账");
    });
    EXPECT_EQ(Lines("trim_scale(bkkdmx_cpdj), trim_scale(bkkdmx_cpzje)"), "20|10 18|9");
}

TEST_F(TouchTillTest, ATopUpNeedsAUsableMemberAndTakingOffHisPassword)
{
    dm.db.Execute("update c_hygl set m_mm = $1 where m_kh = '800004'", StoredPassword("12"));
    const auto choose = [](QWidget &form) {
        Type(form, "ed_VIPNo", "800004");
        Press(form, Qt::Key_Return);
    };
    WhenShown<TFmember_savemoney>([&](QWidget &form) {
        choose(form);
        ExpectBox("充值金额不能为0！");
        Tap(form, "确定(F5)");
        TapKeys(form, "100");
        // Opening the search drops the member chosen before, so the next confirmation is refused
        // although an amount is there.
        ClickAt(*form.findChild<QWidget *>("ed_VIPNo"), {20, 20});
        Press(form, Qt::Key_Escape); // the search only
        ExpectBox("请先选择会员信息！");
        Tap(form, "确定(F5)");

        choose(form);
        // Changed behind the form's back: the state must be read again on confirming, not just
        // when the member is chosen.
        dm.db.Execute("update c_hygl set m_zt = 3 where m_kh = '800004'");
        ExpectBox("该会员卡已经不可用，不能充值！");
        Tap(form, "确定(F5)");
        dm.db.Execute("update c_hygl set m_zt = 0 where m_kh = '800004'");

        // Replaces the 100 from above; taking 50 off the 200 leaves 150, and the receipt shows it
        // as a negative top-up.
        TapKeys(form, "50");
        DoubleClick(form, "退款"); // is one tap, else he gets a top-up instead
        Tap(form, "打印充值小票");
        WhenShown<tfsettlement_member_pass>([&](QWidget &password) {
            TapKeys(password, "12");
            LookAt(password, "member-password");
            Tap(password, "确定(F5)");
        });
        ExpectBox("已从会员[800004 孙女士]的卡内扣除50.00元。<br>卡内余额：150.00元。");
        Tap(form, "确定(F5)");
    });
    TFmember_savemoney(dm).Run();
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800004'"), "150");
    EXPECT_THAT(Printed(), HasSubstr("支付金额：-50\n赠送金额：0\n充值总计：-50\n"));
}

TEST_F(TouchTillTest, AMemberIsFoundByHisNameWithTheFinger)
{
    WhenShown<TFmember_savemoney>([&](QWidget &form) {
        QWidget &box = *form.findChild<QWidget *>("ed_VIPNo");
        ClickAt(box, box.rect().center());
        // The search lies within the form: 确定(Enter) is its button, 确定(F5) that of the top-up.
        TapKeys(KeyboardFor(*form.findChild<QWidget *>("ed_find")), "NS");
        Tap(form, "确定(Enter)");
        EXPECT_EQ(static_cast<QLineEdit &>(box).text(), "800002");
        Tap(form, "取消(Esc)");
    });
    TFmember_savemoney(dm).Run();
}

TEST_F(TouchTillTest, TwoQuickTapsChooseTheMemberAndLeaveTheTopUpBelowAlone)
{
    WhenShown<TFmember_savemoney>([&](QWidget &form) {
        // Filled in first, so that a second tap getting through would find an amount ready to
        // book.
        Type(form, "本次充值金额：", "500");
        QWidget &box = *form.findChild<QWidget *>("ed_VIPNo");
        ClickAt(box, box.rect().center());
        ExpectBox("请先选择会员信息！"); // he isn't simply the first one
        Tap(form, "确定(Enter)");
        ClickCell(*form.findChild<QWidget *>("Panel1"), "800001");
        QWidget &take = *form.findChild<QWidget *>("bt_Find");
        // Sent to the window and not to the button: the first tap removes the search, and the
        // second must reach whatever lies below it.
        QTest::mouseDClick(form.windowHandle(), Qt::LeftButton, {}, take.mapTo(&form, take.rect().center()));
        EXPECT_EQ(static_cast<QLineEdit &>(box).text(), "800001");
        ASSERT_TRUE(form.isVisible());
        Tap(form, "取消(Esc)");
    });
    TFmember_savemoney(dm).Run();
    EXPECT_EQ(Value("select count(*) from c_hyczjl where hycz_bz = '餐饮触摸屏端充值'"), "0");
}
