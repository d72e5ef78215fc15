/*
 * Changes dish prices on the tftimeprice form and checks what reaches the dish table c_cpxx and
 * the menu table c_cdmx. Each test hands its key presses to WhenShown and then calls exec, which
 * blocks until those steps close the form. Expected message boxes are announced with ExpectBox
 * before the click that raises them. The tests cover picking and editing several dishes, a
 * suspicious price, several menus for one dish, and leaving with unsaved edits.
 */
#include "frontdesk/prices/tftimeprice.h"

#include "frontdesk/prices/tfsettimeprice.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTableView>
#include <QTimer>

namespace {

BoxPrompts boxes;

class MarketPricePageTest : public DataModuleTest {
protected:
    MarketPricePageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}

    std::string Dish(const char *name)
    {
        // The last figure comes from the menu row and the others from the dish row, so one string
        // shows whether the two agree.
        return Value(
                   "select concat_ws(' ', cpxx_mc, cpxx_dw, trim_scale(cpxx_bzdj), trim_scale(cpxx_hydj), cpxx_sfsjc, "
                   "trim_scale(cdmx_cpbzdj)) from c_cpxx join c_cdmx on cdmx_cpbh = cpxx_bh where cpxx_mc = $1",
                   name)
            .toStdString();
    }
};

} // namespace

TEST_F(MarketPricePageTest, DishesAreEditedAndSavedTogether)
{
    WhenShown<tftimeprice>([](tftimeprice &form) {
        QTimer::singleShot(0, &form, [&form] { // it opens another dialog
            WhenShown<tfsettimeprice>([](tfsettimeprice &picker) {
                Type(picker, "输入菜品信息查询：", "YMDX");
                Press(picker, Qt::Key_Return); // on to the list
                Press(picker, Qt::Key_Space);
                // The search changes after a dish was ticked; the tick has to outlast it, as F5
                // confirms only afterwards.
                Type(picker, "输入菜品信息查询：", "04");
                SavePicture(picker, "tfsettimeprice");
                Press(picker, Qt::Key_F5);
            });
            Click(form, "选择菜品");

            Type(form, "输入菜品信息查找：", "水产");
            Press(form, Qt::Key_Return);
            auto &list = *form.findChild<QTableView *>();
            // Works on the second row of the filtered list. Focus goes back to the list each time,
            // since the keys are sent to the form.
            const auto typeInto = [&](int column, std::initializer_list<Qt::Key> keys) {
                list.setFocus();
                list.setCurrentIndex(list.model()->index(1, column));
                for (const Qt::Key key : keys) Press(form, key);
            };
            typeInto(9, {Qt::Key_8, Qt::Key_5});
            typeInto(10, {Qt::Key_7, Qt::Key_7, Qt::Key_Period, Qt::Key_5});
            // Searching again before saving must not lose the two prices just typed.
            Click(form, "查找");
            SavePicture(form, "tftimeprice");
            Click(form, "保存修改"); // also what is still being typed
            Press(form, Qt::Key_Escape);
        });
    });
    tftimeprice().exec();
    EXPECT_EQ(Dish("水煮鱼"), "水煮鱼 份 85 77.5 0 85");
    // Chosen in the picker, so its flag is 1; 水煮鱼 above was only edited and has 0.
    EXPECT_EQ(Dish("油焖大虾"), "油焖大虾 份 88 79 1 88");
}

TEST_F(MarketPricePageTest, AMarketPriceThatCantBeMeantIsAskedAbout)
{
    WhenShown<tftimeprice>([this](tftimeprice &form) {
        // Types a one-digit price over the first row's, answers the question that saving raises,
        // and returns the price then stored.
        const auto save = [&](Qt::Key price, const char *change, Answer answer) {
            auto &list = *form.findChild<QTableView *>();
            list.setFocus();
            list.setCurrentIndex(list.model()->index(0, 9));
            Press(form, price);
            ExpectBox(QString("菜品[清蒸鲈鱼]的单价从68.00元改为") + change + "元。<br>确定吗？", answer);
            Click(form, "保存修改");
            return Value("select trim_scale(cpxx_bzdj) from c_cpxx where cpxx_mc = '清蒸鲈鱼'");
        };
        Type(form, "输入菜品信息查找：", "QZLY");
        Press(form, Qt::Key_Return);
        EXPECT_EQ(save(Qt::Key_7, "7.00", Answer::No), "68");
        // The refused 7 left 68 in the database, so this question names 68.00 as the old price
        // once more.
        EXPECT_EQ(save(Qt::Key_9, "9.00", Answer::Yes), "9");
        Press(form, Qt::Key_Escape);
    });
    tftimeprice().exec();
}

// A menu with a price of its own keeps it.
TEST_F(MarketPricePageTest, OfSeveralMenusThoseWithTheOldPriceMayFollow)
{
    // ROOMS starts at the dish's own price of 78 and NIGHT at 98, so the question below may name
    // ROOMS but not NIGHT.
    dm.db.ExecuteScript("insert into c_cd (cd_bh, cd_mc) values ('ROOMS', '包厢菜单'), ('NIGHT', '夜宵');"
                        "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) "
                        "values ('ROOMS', '0402', 78, 70), ('NIGHT', '0402', 98, 70)");
    const auto prices = [this] {
        // One pair for each menu, ordered by id: the default menu, then ROOMS, then NIGHT.
        return Value("select string_agg(concat(trim_scale(cdmx_cpbzdj), '/', trim_scale(cdmx_cphydj)), ' ' "
                     "order by id) from c_cdmx where cdmx_cpbh = '0402'");
    };
    const QString save = "修改过的菜品信息目前尚未保存。<br>在退出前，是否保存修改结果？";
    WhenShown<tftimeprice>([&](tftimeprice &form) {
        const auto retype = [&](Qt::Key price, const QString &change, Answer answer) {
            auto &list = *form.findChild<QTableView *>();
            list.setFocus();
            list.setCurrentIndex(list.model()->index(0, 9));
            Press(form, price);
            // Cancel is tried by way of 退出, which first asks about saving and only then about the
            // menus. The boxes are announced in that order.
            if (answer == Answer::Cancel) ExpectBox(save);
            ExpectBox("顾客按菜单上的价格付款。<br>菜单[默认菜单、包厢菜单]也使用新价格吗？<br>标准价：" + change,
                      answer);
            Click(form, answer == Answer::Cancel ? "退出" : "保存修改");
        };
        Type(form, "输入菜品信息查找：", "SZY");
        Press(form, Qt::Key_Return);
        retype(Qt::Key_8, "78.00 → 8.00", Answer::Cancel);
        // Cancelling the menu question calls off both the save and the leaving: the form stays
        // open and the prices are as before.
        EXPECT_TRUE(form.isVisible());
        EXPECT_EQ(prices(), "78/70 78/70 98/70");
        retype(Qt::Key_9, "78.00 → 9.00", Answer::Yes);
        EXPECT_EQ(prices(), "9/70 9/70 98/70");
        // The old price is now 9.00, which shows that the save before it also reached the dish.
        // With No the menus stay at 9.
        retype(Qt::Key_5, "9.00 → 5.00", Answer::No);
        EXPECT_EQ(prices(), "9/70 9/70 98/70");
        Press(form, Qt::Key_Escape);
    });
    tftimeprice().exec();
}

TEST_F(MarketPricePageTest, LeavingAsksWhetherToSave)
{
    // Both rounds use one database, so No has to come first: it leaves 78, while Yes stores 9 for
    // good.
    for (const auto &[answer, price] : {std::pair{Answer::No, "78"}, {Answer::Yes, "9"}}) {
        WhenShown<tftimeprice>([answer = answer](tftimeprice &form) {
            Type(form, "输入菜品信息查找：", "SZY");
            Press(form, Qt::Key_Return);
            auto &list = *form.findChild<QTableView *>();
            list.setFocus();
            list.setCurrentIndex(list.model()->index(0, 9));
            Press(form, Qt::Key_9);
            ExpectBox("修改过的菜品信息目前尚未保存。<br>在退出前，是否保存修改结果？", answer);
            Click(form, "退出");
        });
        tftimeprice().exec();
        EXPECT_EQ(Value("select trim_scale(cpxx_bzdj) from c_cpxx where cpxx_mc = '水煮鱼'"), price);
    }
}
