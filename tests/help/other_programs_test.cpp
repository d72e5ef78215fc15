/*
 * Carries out everyday tasks in the member, booking, stock and touch programs on the demonstration
 * data, saves pictures on the way and reads the outcome from the database. What happens in a
 * dialog is handed to InNextWindow before the click or key that opens it. After each test
 * HelpTest's TearDown compares the books, so the entries made here must also agree with each
 * other.
 */
#include "bookings/board/board_pane.h"
#include "bookings/tfmain.h"
#include "memberhall/tfmain.h"
#include "rules/front_profile.h"
#include "stockroom/tfmain.h"
#include "tapfront/shell/table_pages.h"
#include "tapfront/tfmain.h"
#include "tests/help/help_test.h"
#include "ui/lists/card_grid.h"
#include "ui/touch/touch_screen.h"

TEST_F(HelpTest, AMemberIsEnrolledAndACardToppedUp)
{
    memberhall::TFmain hall;
    Show(hall);
    SavePicture(hall, "members");

    InNextWindow([](QWidget &form) {
        Type(form, "会员卡号：", "800200");
        Type(form, "会员名称：", "方小雨");
        Type(form, "会员类型：", "普通卡");
        SavePicture(form, "enrolment");
        Click(form, "保存(F5)");
    });
    Click(hall, "增加会员");

    ClickCell(hall, "800200");
    InNextWindow([](QWidget &form) {
        Type(form, "会员卡充值金额：", "500");
        Press(form, Qt::Key_Tab);
        SavePicture(form, "top_up");
        Press(form, Qt::Key_F5);
    });
    Click(hall, "储值交费");
    // No payment was typed at enrolment, so the 550 are the 500 paid now and 50 on top. trim_scale
    // drops trailing zeros, which would spoil the comparison of texts.
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800200'"), "550");
}

TEST_F(HelpTest, ATableIsBooked)
{
    bookings::TFmain desk;
    Show(desk);
    Click(desk, "晚餐 16:30");
    SavePicture(desk, "bookings");

    InNextWindow([](QWidget &form) {
        Type(form, "联系电话：", "10000000201");
        Type(form, "客户名称：", "方女士");
        Type(form, "time", "18:00");
        Type(form, "消费人数：", "4");
        SavePicture(form, "booking");
        Press(form, Qt::Key_F5);
    });
    bookings::BoardView &board = desk.Board().View();
    // The table is not typed into the form: it has to come from the clicked cell, and {2, 1} must
    // yield A3.
    DoubleClickAt(*board.viewport(), board.RectOf({2, 1}).center());
    EXPECT_EQ(Value("select ydxx_ctbh || ydxx_ydsd from c_ydxx where ydxx_khmc = '方女士'"), "A3晚餐");
}

TEST_F(HelpTest, GoodsAreReceivedAndCounted)
{
    stockroom::TFmain room;
    Show(room);
    const auto open = [&](const QString &page, const QString &entry) -> QWidget & {
        Click(room, "功能导航窗口");
        Click(*room.Tabs().widget(0), page);
        Click(*room.Tabs().widget(0), entry);
        QApplication::processEvents();
        return *room.Tabs().currentWidget();
    };

    QWidget &delivery = open("库存管理", "入库管理");
    for (const auto &[goods, quantity] : {std::pair{"106", "100"}, {"104", "40"}}) {
        InNextWindow([quantity = quantity](QWidget &line) {
            Enter(line); // the price
            Enter(line, quantity);
        });
        Enter(room, goods);
    }
    Type(delivery, "经办人：", "吴建国");
    SavePicture(room, "delivery");
    ExpectBox("保存完成！");
    Press(room, Qt::Key_F5);
    // The 380 rest on the prices that the form offers for 100 of 106 and 40 of 104, as Enter
    // without keys accepts them.
    EXPECT_EQ(Value("select djxx_jbr || trim_scale(djxx_yfje) from s_djxx order by id desc"), "吴建国380");

    QWidget &count = open("库存管理", "库存盘点");
    Click(count, "载入商品");
    Enter(room, "jd");
    Enter(room, "20");
    SavePicture(room, "count");
    // Read while the count is only typed, so the table still has the old quantity. With 26 in
    // stock at a cost of 5, worth would be 5 times (20 - 26), or -30: a loss, which the box tells
    // as 30, since std::max(worth, -worth) drops the sign.
    const Row stock = *dm.db.First("select kc_sl, kc_cbj from s_kc where kc_spbh = '105'");
    const Money worth = stock.Amount("kc_cbj").Times(Quantity("20") - stock.Quantity("kc_sl"));
    ExpectBox((worth > Money{} ? "盘盈1种，" : "盘亏1种，") + std::max(worth, -worth).Text() +
              "元。<br>确定要修正库存吗？");
    ConfirmNextWindow(); // who counted
    ExpectBox("修正库存完成！");
    Click(count, "修正库存");
    EXPECT_EQ(Value("select trim_scale(kc_sl) from s_kc where kc_spbh = '105'"), "20");

    open("统计信息", "供货商账务");
    SavePicture(room, "suppliers");
}

TEST_F(HelpTest, TheTouchDeskSeatsAndServes)
{
    const TouchScreen fingers;
    const WorkingAs front{touchFront};
    tapfront::TFmain desk(dm);
    desk.Open();
    Show(desk);
    const auto tapCard = [](QWidget &window, const char *name, int card) {
        auto &cards = dynamic_cast<CardGrid &>(*window.findChild<QWidget *>(name));
        ClickAt(*cards.viewport(), cards.PlaceOf(card).center());
    };

    tapCard(desk, "sb_Table", 0);
    SavePicture(desk, "touch_map");
    InNextWindow([&](QWidget &form) {
        Click(form, "4");
        // Set up while the first form is already open, so that it waits for the order window and
        // not for that form.
        InNextWindow([&](QWidget &order) {
            for (const int dish : {0, 2, 5, 9, 12}) tapCard(order, "sb_food", dish);
            SavePicture(order, "touch_ordering");
            Click(order, "送单");
        });
        Click(form, "开台并点菜");
    });
    Click(desk, "开台");
    // One row for each of the five cards tapped.
    EXPECT_EQ(Value("select count(*) from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh "
                    "where bkkd_sfzd = 1 and bkkd_ctbh = 'A1'"),
              "5");
}
