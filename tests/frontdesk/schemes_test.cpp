/*
 * Drives the setup screens to create discounts, points plans, top-up bonuses, count packages and
 * special prices, and then checks in the database what they do to a bill or a member's account.
 * SetUpIn does the setting up, AtTheMemberDesk sells to a member, and PayByCard settles a bill
 * that was made with Seat and Order. Handlers for windows and message boxes are registered before
 * the click or key that brings them up, so the code reads from the innermost window outwards. The
 * expected amounts depend on the prices and members of the demonstration data.
 */
#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "rules/catalogue/special_price_setup.h"
#include "rules/members/top_up.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/discounts/tfspecprice.h"
#include "screens/discounts/tfspecpriceedit.h"
#include "screens/front/tfsysconfig.h"
#include "screens/members/tf_dzycz.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl.h"
#include "screens/members/tf_hygl_hyjccz.h"
#include "screens/members/tf_hyjc_add.h"
#include "screens/members/tf_hyjc_jcxm.h"
#include "screens/members/tf_hyjffa_add.h"
#include "screens/members/tf_hyjffa_jfcl.h"
#include "screens/members/tf_hyjffa_jfcp.h"
#include "screens/members/tf_khlx_add.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"

namespace {

// What is set up in the hub acts at the till.
class SchemesTest : public SettlementScreenTest {
protected:
    // Opens the hub from the main window, goes to the page and its tab, lets act work there and
    // leaves with Escape. The captions must match to the letter: some end in a blank, which is
    // trimmed only for the name of the picture.
    void SetUpIn(const QString &page, const QString &tab, std::function<void(tfsysconfig &)> act)
    {
        LimitWindowsTo({1366, 768});
        // Registered before the click on the main window below. The captions and act are captured
        // by value, so the handler keeps its own copies.
        WhenShown<tfsysconfig>([=](tfsysconfig &hub) {
            hub.showNormal();
            hub.resize(1366, 740);
            Click(hub, page);
            Click(hub, tab);
            act(hub);
            SavePicture(hub, "hub_" + tab.trimmed());
            Press(hub, Qt::Key_Escape);
        });
        Click(Main(), "系统设置");
    }
    // Settles A1 wholly from a member's card. The text in choosing is typed into the member
    // dialog, so it can do more than name the card: a line end searches, and a blank after it
    // ticks a package. The amount dialog gets no keys, so its own proposal, all that is still due,
    // is taken.
    void PayByCard(const char *choosing)
    {
        Settle("A1", [=](tfsettlement &screen) {
            Serve<TFsettlement_selectmember>(choosing, Qt::Key_F5);
            Press(screen, Qt::Key_F2);
            Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
            Press(screen, Qt::Key_F8);
            Serve<TFsettlement_info>("", Qt::Key_Return);
            Press(screen, Qt::Key_F5);
        });
    }
    // Works on a member desk of its own, without the main window. Member 800004 is selected first,
    // because the button acts on the selected row, and act must close the dialog it is given.
    template <class Dialog> static void AtTheMemberDesk(const QString &button, std::function<void(Dialog &)> act)
    {
        TF_hygl desk(membersOfMemberhall);
        desk.show();
        ClickCell(desk, "800004");
        WhenShown<Dialog>(std::move(act));
        Click(desk, button);
    }
};

// Fills in a plan that gives 2 points for each 10 yuan, counted after the discount, and that names
// one category and one dish which earn nothing.
void MakePointsPlan(TF_hyjffa_add &plan)
{
    Type(plan, "方案名称：", "双倍积分");
    Type(plan, "积分方式：", "按折后金额");
    Type(plan, "每消费", "10");
    // Enter leaves the amount of 10, and the 2 lands in the field for the points.
    Keys(plan, "\n2");
    // The same category is chosen twice on purpose. The caller finds a single row for it, so a
    // duplicate must not be stored again.
    for (int twice = 0; twice < 2; ++twice) {
        WhenShown<TF_hyjffa_jfcl>([](TF_hyjffa_jfcl &picker) {
            ClickCell(picker, "酒水", "选择");
            SavePicture(picker, "points_categories");
            Press(picker, Qt::Key_F5);
        });
        Click(plan, "添加");
    }
    // From here on the plan's list is the one for dishes. The caption ends in a blank, as it does
    // on the screen.
    Click(plan, "对菜品不积分 ");
    WhenShown<TF_hyjffa_jfcp>([](TF_hyjffa_jfcp &picker) {
        Type(picker, "输入编号、名称、简码：", "豆腐");
        Press(picker, Qt::Key_Down); // from 皮蛋豆腐 to 麻婆豆腐
        SavePicture(picker, "points_dishes");
        Press(picker, Qt::Key_Return);
    });
    Click(plan, "添加");
    SavePicture(plan, "points_plan");
    Press(plan, Qt::Key_F5);
}

} // namespace

TEST_F(SchemesTest, EachSetupPageFitsASmallScreen)
{
    WhenShown<tfsysconfig>([](tfsysconfig &hub) {
        for (const SetupPageEntry &page : SetupPages()) {
            Click(hub, page.caption);
            // expandedTo takes the larger width and the larger height, so the sizes are equal only
            // if the page needs at most 1280 by 700. A hint of 1300 by 600 would become 1300 by
            // 700 and fail.
            EXPECT_EQ(hub.minimumSizeHint().expandedTo({1280, 700}), QSize(1280, 700)) << page.caption.toStdString();
        }
        Press(hub, Qt::Key_Escape);
    });
    Click(Main(), "系统设置");
}

// Goes from the setting to the bill: the type of the ordinary card gets a discount of half and a
// points plan, and a member who holds such a card then pays.
TEST_F(SchemesTest, AMemberTypeBringsItsDiscountAndItsPoints)
{
    SetUpIn("会员设置", "会员类型设置 ", [](tfsysconfig &hub) {
        WhenShown<TF_khlx_add>([](TF_khlx_add &type) {
            // Both plans are made from within the type's dialog, so their handlers are nested in
            // its handler, each ahead of the button that opens its window.
            WhenShown<tfagioplan>([](tfagioplan &plan) {
                Type(plan, "方案名称：", "五折");
                Type(plan, "整单折扣比例：", "0.5");
                Press(plan, Qt::Key_F5);
            });
            Click(type, "编辑优惠方案");
            WhenShown<TF_hyjffa_add>(MakePointsPlan);
            Click(type, "编辑积分方案");
            SavePicture(type, "member_type");
            Keys(type, "\n\n\n");
        });
        DoubleClickCell(hub, "普通卡");
    });
    SetUpIn("会员设置", "会员积分设置 ", [](tfsysconfig &hub) { ClickCell(hub, "每消10.00元积2分"); });
    // The first part tells a category (0) from a dish (1). One row for 08 shows that choosing it
    // twice had no further effect, and 0303 is the dish reached with the Down key.
    EXPECT_EQ(Value("select string_agg(hyjffamx_lx || ':' || hyjffamx_bh, ' ' order by id) from c_hyjffamx"),
              "0:08 1:0303");

    Seat("A1");
    for (const char *dish : {"手撕包菜", "麻婆豆腐", "啤酒"}) Order("A1", dish, 5); // 90, 105 and 35 yuan for a member
    PayByCard("800004");
    // 90 + 105 + 35 = 230, and half of it is 115. Points come from the cabbage alone, since the
    // plan excludes the tofu and the drinks: 90 is halved to 45, which holds four whole tens, and
    // 4 × 2 = 8.
    EXPECT_EQ(Settled({"xfzje", "czkfk", "hybcjf"}), "230 115 8");
}

TEST_F(SchemesTest, ATopUpBringsItsBonus)
{
    SetUpIn("会员设置", "储值折兑设置 ", [this](tfsysconfig &hub) {
        // Ratios that look like slips are asked about with an example of 100 yuan: 0.2 would
        // credit 20, and 12 would credit 1200. The answer is No both times, so the query after the
        // loop must find no ratio stored.
        for (const auto &[ratio, credited] : {std::pair("0.2", "20"), std::pair("12", "1200")}) {
            Type(hub, "实际存入金额等于储值金额乘以", ratio);
            ExpectBox("会员交费100元，将存入[" + QString(credited) + "]元。<br>确定要使用这个比例吗？", Answer::No);
            Click(hub, "保存(F5)");
        }
        EXPECT_EQ(Value("select count(*) from c_hyczqtsz where qtsz_zdbl <> 0"), "0");
        Type(hub, "实际存入金额等于储值金额乘以", "1.125");
        WhenShown<TF_dzycz>([](TF_dzycz &preset) {
            Type(preset, "储值名称：", "充200送30");
            // The guest pays 200 and gets 30 on top, so 230 are credited.
            Keys(preset, "\n200\n30");
            SavePicture(preset, "top_up_preset");
            Press(preset, Qt::Key_Return);
        });
        Click(hub, "添加");
        Click(hub, "储值时允许修改实际存入金额");
        Click(hub, "保存(F5)");
        // Saves a second time, now with the key. The count of one row below shows that saving
        // again replaces the settings and does not add to them.
        Press(hub, Qt::Key_F5);
    });
    EXPECT_EQ(Value("select count(*) from c_hyczqtsz"), "1");
    EXPECT_TRUE(MayEditCredit(dm.db));
    // 200 meets the preset and credits 230. 80 has no preset and takes the ratio: 80 × 1.125 = 90.
    for (const char *paid : {"200", "80"})
        AtTheMemberDesk<TF_hyadd_hycz>("储值交费", [=](TF_hyadd_hycz &payment) {
            Type(payment, "会员卡充值金额：", paid);
            Press(payment, Qt::Key_F5);
        });
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800004'"), "520"); // 200 + 230 + 90
}

TEST_F(SchemesTest, APackageIsSoldAndPaysForItsDish)
{
    SetUpIn("会员设置", "会员计次设置 ", [](tfsysconfig &hub) {
        WhenShown<TF_hyjc_add>([](TF_hyjc_add &package) {
            // The blanks around the name are typed on purpose. At the desk the package is found
            // without them, so they must be trimmed when it is stored.
            Type(package, "计次或计时名称：", " 啤酒卡 ");
            Keys(package, "\n60\nPJ");
            // A package without an item is refused, and the dialog stays open for the items that
            // follow.
            ExpectBox("请选择计时或计次的项目！");
            Press(package, Qt::Key_F5);
            // Adds two items, with 3 and with 7 uses. The deletion below takes the second, which
            // is why the hub's row afterwards speaks of 3.
            for (const char *total : {"3", "7"}) {
                WhenShown<TF_hyjc_jcxm>([=](TF_hyjc_jcxm &item) {
                    Keys(item, total);
                    SavePicture(item, "package_item");
                    Press(item, Qt::Key_F5);
                });
                Click(package, "bt_Add");
            }
            SavePicture(package, "package");
            ExpectBox("是否要删除该计次或计时信息?");
            Click(package, "bt_Del");
            Press(package, Qt::Key_F5);
        });
        Click(hub, "添加");
        // Changes the stored item from 3 uses to 10. The message at the sale, which speaks of 10,
        // proves that the change arrived.
        WhenShown<TF_hyjc_jcxm>([](TF_hyjc_jcxm &item) {
            Type(item, "total", "10");
            Press(item, Qt::Key_F5);
        });
        DoubleClickCell(hub, "限次刷卡，单次充值可刷卡总次数3");
    });
    AtTheMemberDesk<TF_hygl_hyjccz>("计次交费", [](TF_hygl_hyjccz &sale) {
        Type(sale, "选择计次计时套餐：", "啤酒卡");
        ExpectBox("会员[800004 孙女士]已购买：啤酒10次。<br>收款60.00元。");
        Press(sale, Qt::Key_F5);
    });
    EXPECT_EQ(Value("select trim_scale(hycz_czje) from c_hyczjl order by id desc"), "60");

    Seat("A1");
    for (const char *dish : {"米饭", "啤酒"}) Order("A1", dish, 1);
    PayByCard("800004\n "); // his card is ticked
    // Rice for 2 and beer for 7 make 9. The package pays for the beer, and the stored balance for
    // the rice.
    EXPECT_EQ(Settled({"xfzje", "cskcje", "czkfk"}), "9 7 2");
    // One of the ten uses is gone. The aggregate would also show a second row if the sale had
    // written one.
    EXPECT_EQ(Value("select string_agg(trim_scale(hyjcjl_xcxssl)::text, ' ') from c_hyjcjl"), "9");
}

// Three special prices are made for one dish, and just one of them fits both today and the current
// period. Two tables then order until the limit per table and the limit per day are reached.
TEST_F(SchemesTest, ASpecialPriceHoldsOnItsDayInItsPeriodUpToItsLimit)
{
    dm.db.Execute("delete from c_tjcp");
    dm.db.Execute("delete from c_jcsd where jcsd_mc <> '午餐'"); // two that begin together: one of them lasts all day
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_kssj) values ('X', '夜宵', '10:30')");
    // Builds the caption of a weekday's box from Qt's number for the day, in which Monday is 1 and
    // Sunday 7.
    const auto dayName = [](int daysAhead) {
        return "星期" + WeekdayNames(QString::number(QDate::currentDate().addDays(daysAhead).dayOfWeek()));
    };
    Main();
    // Whichever of the two periods the login carries counts as now, and the other must not apply.
    // The test therefore doesn't depend on which of them was picked.
    const QString now = dm.login.DiningSlotName, later = now == "午餐" ? "夜宵" : "午餐";
    SetUpIn("优惠、促销设置", "特价设置 ", [&](tfsysconfig &hub) {
        WhenShown<tfspecprice>([&](tfspecprice &picker) {
            Type(picker, "菜品信息：", "HSR");
            // Adds one special price of at most 3 a day and 2 a table. The picker stays open in
            // between, so it can be called repeatedly.
            const auto add = [&](const QString &price, const QString &period, const QString &day) {
                WhenShown<tfspecpriceedit>([=](tfspecpriceedit &special) {
                    Type(special, "标准特价：", price);
                    Type(special, "适用时段：", period);
                    Type(special, "每天限供：", "3");
                    Type(special, "每桌限供：", "2");
                    Click(special, day);
                    SavePicture(special, "special_price");
                    Press(special, Qt::Key_F5);
                });
                Click(picker, "选择");
            };
            // The first price has the wrong period and the second the wrong day. Only the 30 may
            // be charged.
            add("10", later, dayName(0));
            add("20", "所有时段", dayName(2));
            add("30", now, dayName(0));
            SavePicture(picker, "special_prices");
            Press(picker, Qt::Key_Escape);
        });
        Click(hub, "添加");
    });

    // Orders the given specials at a table and then tries one more, which must be over a limit.
    // The offer of the standard price of 58 yuan is declined, so the extra dish must not reach the
    // bill.
    const auto order = [&](const QString &table, const char *specials) {
        Seat(table);
        // Seat numbers a bill with KD and the table's code. Here the date goes in between, as
        // year, month and day with two digits each.
        dm.db.Execute("update c_bkkd set bkkd_bh = 'KD' || $2 || bkkd_ctbh where bkkd_zctmc = $1",
                      table, // a bill of today
                      QDate::currentDate().toString("yyMMdd"));
        WhenShown<tfaddconsume>([=](tfaddconsume &form) {
            // Runs on a later turn of the event loop, after this handler has returned. As the form
            // is the timer's context, the call is dropped if the form is destroyed first.
            QTimer::singleShot(0, &form, [=, &form] {
                Click(form, "今日特价菜");
                Keys(form, specials);
                ExpectBox("菜品[红烧肉]超出特价限量，按标准价58.00元计价。<br>确定继续点菜吗？", Answer::No);
                Keys(form, "HSR\n");
                Press(form, Qt::Key_F5);
            });
        });
        RunAt(table, TableCommand::Order);
    };
    // A1 takes two and meets the limit per table. A2 takes one, the third of the day, and meets
    // the daily limit although its own table could have another.
    order("A1", "HSR\nHSR\n");
    order("A2", "HSR\n");
    // Three at 30 yuan. One dish at the standard price, or at one of the other specials, would
    // change the sum.
    EXPECT_EQ(Value("select trim_scale(sum(bkkdmx_cpzje)) from c_bkkdmx"), "90");
}
