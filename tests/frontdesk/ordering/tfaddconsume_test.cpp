#include "frontdesk/ordering/tfaddconsume.h"

#include "frontdesk/ordering/tfaddbillemp.h"
#include "frontdesk/ordering/tfbackfood.h"
#include "frontdesk/ordering/tfchange_timeprice.h"
#include "frontdesk/ordering/tfinputwhy.h"
#include "frontdesk/ordering/tfmakenote.h"
#include "frontdesk/ordering/tfselect_combo.h"
#include "frontdesk/ordering/tftempfood.h"
#include "frontdesk/tables/employee_picker.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QTimer>

namespace {

int pressed = 0;

// "\n" is Enter.
void Keys(QWidget &form, const char *typed)
{
    for (const char *key = typed; *key; ++key, ++pressed) Press(form, *key == '\n' ? Qt::Key_Return : *key == '\t' ? Qt::Key_Tab : Qt::Key(*key));
}
void Keys(QWidget &form, std::initializer_list<Qt::Key> keys)
{
    for (const Qt::Key key : keys) Press(form, key), ++pressed;
}

class OrderingScreenTest : public FrontDeskTest {
protected:
    void OpenBillAt(const QString &table)
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs) select 'KD' || ctxx_bh, ctxx_bh, ctxx_mc, 4 "
                      "from c_ctxx where ctxx_mc = $1",
                      table);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_mc = $1", table);
    }
    void Order(const QString &table, std::function<void(tfaddconsume &)> act)
    {
        WhenShown<tfaddconsume>([act = std::move(act)](tfaddconsume &form) {
            form.showNormal();
            form.resize(1366, 768);
            act(form);
        });
        Main().Commands().Run(201, {.code = Value("select ctxx_bh from c_ctxx where ctxx_mc = $1", table),
                                    .displayName = table,
                                    .bill = Value("select bkkd_bh from c_bkkd where bkkd_zctmc = $1", table),
                                    .state = 1});
    }
    QString Lines()
    {
        return Value("select string_agg(concat_ws(' ', bkkdmx_cpmc, trim_scale(bkkdmx_cpsl), trim_scale(bkkdmx_cpzje), bkkdmx_bz, "
                     "bkkdmx_yy, bkkdmx_jdr), ', ' order by id) from c_bkkdmx");
    }
};

} // namespace

// A waiter who knows the codes doesn't touch the mouse.
TEST_F(OrderingScreenTest, FourGuestsOrderEightDishesWithAFewKeys)
{
    dm.system.WriteFlag("opentable", "addfood_one", true); // as he left it the last time
    TFmain &main = Main();
    pressed = 0;
    WhenShown<tfopentable_one>([](tfopentable_one &form) {
        Keys(form, "4");
        Keys(form, {Qt::Key_F5});
    });
    WhenShown<tfaddconsume>([](tfaddconsume &form) {
        Keys(form, "0201\n0301\n0305\n0402\n0309\n0501\n0801\t4\n0601\n");
        SavePicture(form, "ordering_keys");
        Keys(form, {Qt::Key_F5});
    });
    Keys(main, {Qt::Key_F2});
    Keys(main, "A1\n");
    EXPECT_EQ(Value("select bkkd_bkrs || ' ' || bkkd_zctmc from c_bkkd"), "4 A1");
    EXPECT_EQ(Lines(), "");
    EXPECT_LE(pressed, 60);
    RecordProperty("keys", pressed);
    std::cout << pressed << " keys\n";
}
