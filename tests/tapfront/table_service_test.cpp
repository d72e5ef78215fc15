/*
 * Moves guests and dishes between tables by touch: the guests by tapping a new table on the map,
 * the dish through a picker, while the merge form is only looked at. Run taps the table before
 * starting a command, since the command gets the map's current choice.
 */
#include "screens/ordering/tfmovefood.h"
#include "screens/table_service/tfselectonedesk.h"
#include "screens/table_service/tfunique_cut_bills.h"
#include "tapfront/shell/table_pages.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/commands.h"

namespace {

class TouchTableServiceTest : public TouchDeskTest {
protected:
    void Run(TableCommand command, const QString &table)
    {
        TapTable(table);
        RunCommand([&] { Main().Commands().Run(command, Main().Map().Current().Choice()); });
    }
};

TEST_F(TouchTableServiceTest, GuestsChangeToATappedTableAndADishFollowsOthers)
{
    OpenAndOrder("A1", [&](QWidget &order) { Tap(order, "关闭"); });
    OpenAndOrder("A2", [&](QWidget &order) {
        TapDish(order, "0201");
        Tap(order, "送单");
    });

    Run(TableCommand::ChangeTable, "A1");
    QWidget &window = *Main().findChild<QWidget *>("tfchangetable");
    // The name must match in case: a3 is not A3.
    Type(window, "新餐台：", "a3");
    ExpectBox("没有找到名称为[a3]的餐台。请检查确认！");
    Tap(window, "确定(F5)");
    // The window leaves the map usable, so a tap there can name the new table.
    TapTable("A4");
    LookAt(window, "change-table");
    Tap(window, "确定(F5)");

    Order("A2", [&](QWidget &order) {
        Tap(order, "其它");
        LookAt(order, "other-commands");
        WhenShown<tfmovefood>([&](QWidget &form) {
            ClickCell(form, "凉拌黄瓜");
            WhenShown<tfselectonedesk>([&](QWidget &picker) {
                // The first card is A4, where the guests of A1 now sit.
                TapCard(picker, "tiles", 0);
                LookAt(picker, "table-picker");
                Tap(picker, "确定(F5)");
            });
            ClickAt(*form.findChild<QLineEdit *>(), {20, 20});
            LookAt(form, "move-dishes");
            Tap(form, "确定(F5)");
        });
        Tap(order, "菜品转台");
        Tap(order, "关闭");
    });
    // The inner select takes bkkdmx_bh from the outer row, so each dish comes with the table it is
    // now billed to.
    EXPECT_EQ(Lines("(select bkkd_zctmc from c_bkkd where bkkd_bh = bkkdmx_bh), bkkdmx_cpmc"), "A4|凉拌黄瓜");

    WhenShown<tfunique_cut_bills>([&](QWidget &form) {
        LookAt(form, "merge");
        Tap(form, "关闭(Esc)");
    });
    Run(TableCommand::MergeBills, "A4");
}

} // namespace
