/*
 * Plays a shift at the touch front desk, from logging in to handing over, by tapping the real
 * windows, and checks the rows this leaves in the database. A helper that expects a window
 * registers the work for it with WhenShown and only then taps the button that brings it up. The
 * helpers share their state through the database and the main window: the table opened first is
 * moved, settled and then looked up as a bill, so their order in the first test matters. The
 * second test plays a single opening and counts the taps it takes.
 */
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfchange_duty.h"
#include "screens/ordering/tfbackfood.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/shell/tfother_operation.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tapfront/topup/tfmember_savemoney.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/tfdialog.h"
#include "ui/lists/card_grid.h"

#include <QAbstractItemView>

namespace {

// Nothing but taps, and the real boxes.
class WholeShiftTest : public TouchDeskTest {
protected:
    void LogIn()
    {
        // The taps must be waiting before exec() is called, because exec() returns only when the
        // dialog has closed.
        WhenShown<tapfront::tflogin>([&](QWidget &login) {
            TapKeys(login, "0003");
            LookAt(login, "login");
            Tap(login, "确定(F5)");
        });
        ASSERT_EQ(tapfront::tflogin(tapfront::tflogin::Start).exec(), QDialog::Accepted);
    }

    // Only prepares the answer. The box itself comes with the caller's next tap, so call this just
    // before the tap that raises the question.
    void ConfirmNextBox()
    {
        WhenShown<TFdialog>([&](QWidget &box) {
            LookAt(box, "question");
            Tap(box, "确认(Enter)");
        });
    }

    // Leaves three lines on the bill: 0301 gets the request 少辣, 0305 is the set menu whose parts
    // are confirmed as offered, and the third dish comes from the first card. The request and the
    // parts belong to the dish tapped just before, so each dish is finished before the next one.
    void OrderASetMenuAndARequest(QWidget &order)
    {
        TapDish(order, "0301");
        WhenShown<tfmakenote>([&](QWidget &note) {
            ClickCell(note, "少辣");
            LookAt(note, "request");
            Tap(note, "确定(F5)");
        });
        Tap(order, "做法");
        TapDish(order, "0305");
        Tap(order, "套餐项目");
        WhenShown<tfselect_combo>([&](QWidget &parts) {
            LookAt(parts, "set-menu");
            Tap(parts, "确定(F5)");
        });
        TapCard(order, "sb_food", 0);
        Tap(order, "所有项目");
        LookAt(order, "order");
        Tap(order, "送单");
    }

    // Returns the dish whose row is clicked first, with the second reason of the list. The return
    // reaches the bill only with the second 送单, where it becomes a line of its own with the
    // quantity -1.
    void ReturnADish(QWidget &order)
    {
        ClickCell(order, "红烧肉");
        WhenShown<tfbackfood>([&](QWidget &form) {
            auto *reasons = form.findChild<QComboBox *>();
            // The click goes to the arrow at the right end. The list must be visible before the
            // place of an entry in it can be asked for.
            ClickAt(*reasons, {reasons->width() - 20, reasons->height() / 2});
            ASSERT_TRUE(QTest::qWaitFor([=] { return reasons->view()->isVisible(); }));
            // Row 1 is the second entry. Its rectangle is in the coordinates of the viewport, so
            // the pointer and the click go there too; moving first makes the entry the current
            // one, as hovering does.
            const QPoint reason = reasons->view()->visualRect(reasons->model()->index(1, 0)).center();
            QTest::mouseMove(reasons->view()->viewport(), reason);
            ClickAt(*reasons->view()->viewport(), reason);
            LookAt(form, "return");
            Tap(form, "确定(F5)");
        });
        Tap(order, "退菜");
        Tap(order, "送单");
    }

    void ChangeTable(const QString &from, const QString &to)
    {
        // The place of a table counts from the corner of the map's viewport, while the finger is
        // held on the main window, hence the conversion.
        const QPoint place = Cards(Main(), "sb_Table").viewport()->mapTo(&Main(), PlaceOfTable(from));
        Fingers::HoldUntilAMenuComes(*Main().windowHandle(), place);
        Tap(Main(), "调换餐台");
        QWidget *window = nullptr;
        // The window is looked up by name beneath the main window and stays open while the new
        // table is tapped. If it never comes, the assertion leaves the helper before the pointer
        // is used.
        ASSERT_TRUE(
            QTest::qWaitFor([&] { return (window = Main().findChild<QWidget *>("tfchangetable")) != nullptr; }));
        TapTable(to);
        Tap(*window, "确定(F5)");
    }

    // Splits the bill: 50.5 from the member's card, the rest in cash with 100 handed over. The
    // test finds both again as 50.5|100 in the bill.
    void PayByCardAndCash(QWidget &screen)
    {
        Tap(screen, "联合结账");
        WhenShown<TFsettlement_selectmember>([&](QWidget &members) {
            TapKeys(members, "800002");
            LookAt(members, "member");
            // Registered from inside the member window's work, because the payment window opens
            // only with that window's own 确定(F5) below.
            WhenShown<tfsettlement_unique_pay>([&](QWidget &payment) {
                TapKeys(payment, "50.5");
                LookAt(payment, "tender");
                Tap(payment, "确定(F5)");
            });
            Tap(members, "确定(F5)");
        });
        Tap(screen, "储值卡");
        LookAt(screen, "settlement-tenders");
        Tap(screen, "付款、发票明细");
        LookAt(screen, "settlement-details");
        Tap(screen, "现金结账");
        TapKeys(screen, "100");
        LookAt(screen, "settlement");
        ConfirmNextBox();
        Tap(screen, "开始结账");
    }

    // Two keypads are involved: the one in Panel1 types the card number for the search, and the
    // amount is tapped only after the search is confirmed. The closing message is registered
    // before the last tap, which brings it.
    void TopUpACard(QWidget &menu)
    {
        WhenShown<tapfront::TFmember_savemoney>([&](QWidget &form) {
            QWidget &box = *form.findChild<QWidget *>("ed_VIPNo");
            ClickAt(box, box.rect().center());
            TapKeys(*form.findChild<QWidget *>("Panel1"), "800002");
            LookAt(form, "top-up-search");
            Tap(form, "确定(Enter)");
            TapKeys(form, "500");
            LookAt(form, "top-up");
            WhenShown<TFdialog>([&](QWidget &done) {
                LookAt(done, "top-up-done");
                Tap(done, "确定(O)");
            });
            Tap(form, "确定(F5)");
        });
        Tap(menu, "会员充值管理");
    }

    void FindTheBill(QWidget &menu)
    {
        WhenShown<TFbillmanage>([&](QWidget &bills) {
            // The number is read from the database because it isn't known beforehand. One bill has
            // been settled by now, so the query gives one row.
            ClickCell(bills, Value("select bkjz_bh from c_bkjz"));
            LookAt(bills, "bills");
            Tap(bills, "明细");
            ClickCell(bills, "宫保鸡丁（少辣）");
            Tap(bills, "退出");
        });
        Tap(menu, "账单信息查询");
    }

    // One tap brings first the question and then the log-in of the next operator, so both are
    // prepared before it. 0003 logged in at the start and 0002 takes over, which the record shows
    // as 小刘|小张 with the 300 tapped here.
    void HandOver(QWidget &menu)
    {
        WhenShown<tfchange_duty>([&](QWidget &form) {
            TapKeys(form, "300");
            LookAt(form, "handover");
            Tap(form, "交班记录信息");
            LookAt(form, "handover-history");
            ConfirmNextBox();
            WhenShown<tapfront::tflogin>([&](QWidget &login) {
                TapKeys(login, "0002");
                Tap(login, "确定(F5)");
            });
            Tap(form, "确定交班");
        });
        Tap(menu, "操作员交接班");
    }
};

} // namespace

TEST_F(WholeShiftTest, NeedsNoKeyboard)
{
    ShowRealBoxes();
    LogIn();
    OpenAndOrder("A1", [&](QWidget &order) { OrderASetMenuAndARequest(order); });
    Order("A1", [&](QWidget &order) { ReturnADish(order); });
    // The returned dish keeps its first line of 1; the return stands beside it as -1 with its
    // reason.
    EXPECT_EQ(Lines("bkkdmx_cpmc, trim_scale(bkkdmx_cpsl), bkkdmx_bz, bkkdmx_yy, bkkdmx_czy"),
              "宫保鸡丁|1|少辣||小刘 红烧肉|1|||小刘 双人套餐|1|||小刘 红烧肉|-1||点错了|小刘");
    // Distinct names are joined by commas, so a single entry written under another module name
    // would show up in the result.
    EXPECT_EQ(Value("select string_agg(distinct xtrz_mkmc::text, ',') from c_xtrz where xtrz_lx = '增加消费'"),
              "触摸屏系统");
    LookAt(Main(), "map");

    ChangeTable("A1", "A4");
    Settle("A4", [&](QWidget &screen) { PayByCardAndCash(screen); });
    // The bill must carry A4, the table it was moved to, and no longer A1. Cash and the amount in
    // bkjz_zlje together make up the 100 tapped.
    EXPECT_EQ(Value("select concat_ws('|', bkjz_ctmclb, bkjz_hybh, trim_scale(bkjz_czkfk), "
                    "trim_scale(bkjz_xjfk + bkjz_zlje)) from c_bkjz"),
              "A4|0000000002|50.5|100");

    // The handover comes last, as the top-up is expected under 小刘, who is relieved by it.
    WhenShown<tapfront::TFother_operation>([&](QWidget &menu) {
        LookAt(menu, "other-operations");
        TopUpACard(menu);
        FindTheBill(menu);
        HandOver(menu);
        Tap(menu, "返回");
    });
    Tap(Main(), "其它操作");
    EXPECT_EQ(
        Value("select concat_ws('|', trim_scale(hycz_czje), trim_scale(hycz_sjcrje), trim_scale(hycz_dqje), hycz_lx, "
              "hycz_czy, length(hycz_bh)) from c_hyczjl where hycz_bz = '餐饮触摸屏端充值'"),
        "500|550|850|会员充值交费|小刘|14");
    EXPECT_EQ(Value("select concat_ws('|', jbgl_jczy, jbgl_xczy, trim_scale(jbgl_sjyyk)) from c_jbgl"),
              "小刘|小张|300");
}

// The thirteen are the table, 开台, the key 4, 开台并点菜, eight dishes and 送单: 1 + 1 + 1 + 1 + 8 + 1.
// Any further tap that the screens come to need breaks the test.
TEST_F(WholeShiftTest, FourGuestsAndEightDishesTakeThirteenTaps)
{
    TapTable("A2");
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        TapKeys(form, "4");
        LookAt(form, "registration");
        WhenShown<tapfront::tfaddconsume>([&](QWidget &order) {
            for (int card = 0; card < 8; ++card) TapCard(order, "sb_food", card);
            Tap(order, "送单");
        });
        Tap(form, "开台并点菜");
    });
    Tap(Main(), "开台");
    EXPECT_EQ(Value("select bkkd_bkrs || '|' || (select count(*) from c_bkkdmx) from c_bkkd"), "4|8");
    EXPECT_EQ(taps, 13);
}
