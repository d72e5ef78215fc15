/*
 * Checks that a dish can be found and picked with the keyboard alone. Each case scripts the keys
 * for the picker, then calls PickDish, and compares code and name joined together; an empty string
 * means that nothing was picked.
 */
#include "screens/catalogue/tfsearchfood.h"

#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

class DishPickerTest : public DataModuleTest {
protected:
    DishPickerTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}
    BoxPrompts boxes;
};

TEST_F(DishPickerTest, KeysAreEnough)
{
    const auto picked = [this](std::function<void(tfsearchfood & picker)> keys) {
        WhenShown<tfsearchfood>(std::move(keys));
        const auto dish = PickDish(dm.db);
        return dish ? dish->code + dish->name : QString();
    };
    EXPECT_EQ(picked([](tfsearchfood &picker) {
                  // The letters are the pinyin initials of 宫保鸡丁.
                  Type(picker, "输入菜品信息查询：", "gbjd");
                  Press(picker, Qt::Key_Return); // the only one that is left
              }),
              "0301宫保鸡丁");
    EXPECT_EQ(picked([](tfsearchfood &picker) {
                  Type(picker, "输入菜品信息查询：", "豆腐");
                  SavePicture(picker, "dish_picker");
                  // Two dishes match. Down enters the list on the first, Up returns to the search,
                  // and two more Downs reach the second, 0303.
                  Press(picker, Qt::Key_Down); // into the list
                  Press(picker, Qt::Key_Up);   // and back
                  Press(picker, Qt::Key_Down);
                  Press(picker, Qt::Key_Down);
                  Press(picker, Qt::Key_Return);
              }),
              "0303麻婆豆腐");
    EXPECT_EQ(picked([](tfsearchfood &picker) {
                  Type(picker, "输入菜品信息查询：", "豆腐");
                  Press(picker, Qt::Key_Return); // the first of two
              }),
              "0202皮蛋豆腐");
    EXPECT_EQ(picked([](tfsearchfood &picker) {
                  Type(picker, "输入菜品信息查询：", "没有这个菜");
                  // With no match, Return must leave the picker open, or there would be nothing
                  // for Escape to close.
                  Press(picker, Qt::Key_Return);
                  Press(picker, Qt::Key_Escape);
              }),
              "");
}
