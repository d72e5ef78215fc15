#include "frontdesk/settlement/tfsettlement.h"

#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/settlement/tfsettlement_unique_pay.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QTimer>

namespace {

// "\n" is Enter.
void Keys(QWidget &form, const char *typed)
{
    for (const char *key = typed; *key; ++key) Press(form, *key == '\n' ? Qt::Key_Return : *key == '\t' ? Qt::Key_Tab : Qt::Key(*key));
}

class SettlementScreenTest : public FrontDeskTest {
protected:
    void Seat(const QString &table, const QString &master = {})
    {
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_sfbd, bkkd_zdbh) "
            "select 'KD' || ctxx_bh, ctxx_bh, ctxx_mc, 4, to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), $2, $3 from c_ctxx where ctxx_mc = $1",
            table,
            master.isEmpty()  ? "*"
            : master == table ? "M"
                              : "D",
            master.isEmpty() ? "" : "KD" + master);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_mc = $1", table);
    }
    void Order(const QString &table, const QString &dish, int quantity)
    {
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdw, bkkdmx_cpsl, bkkdmx_cphcsl, "
            "bkkdmx_cpdj, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpzt, bkkdmx_jdr) select bkkd_bh, cpxx_bh, cpxx_mc, cpxx_xlbh, "
            "cpxx_dw, $3, $3, cpxx_bzdj, cpxx_bzdj, cpxx_bzdj * $3, 2, '王小梅' from c_bkkd, c_cpxx where bkkd_zctmc = $1 and cpxx_mc = $2",
            table, dish, quantity);
    }
    void Settle(const QString &table, std::function<void(tfsettlement &)> act)
    {
        WhenShown<tfsettlement>([act = std::move(act)](tfsettlement &screen) {
            screen.showNormal();
            screen.resize(1366, 768);
            QTimer::singleShot(0, &screen, [&screen, act] { act(screen); }); // it opens others
        });
        Main().Commands().Run(202, {.code = Value("select ctxx_bh from c_ctxx where ctxx_mc = $1", table),
                                    .displayName = table,
                                    .bill = Value("select bkkd_bh from c_bkkd where bkkd_zctmc = $1", table),
                                    .state = 1});
    }
};

} // namespace

TEST_F(SettlementScreenTest, ATableIsSettledWithTwoTenders)
{
    Seat("A1");
    for (const char *dish : {"凉拌黄瓜", "宫保鸡丁", "水煮鱼", "酸辣汤", "米饭", "啤酒"}) Order("A1", dish, 2);
    Settle("A1", [](tfsettlement &screen) {
        SavePicture(screen, "settlement");
        WhenShown<tfsettlement_unique_pay>([](tfsettlement_unique_pay &dialog) {
            SavePicture(dialog, "tfsettlement_unique_pay");
            Keys(dialog, "100\n\n");
        });
        Press(screen, Qt::Key_F9);
        Keys(screen, "300");
        SavePicture(screen, "settlement_paid");
        screen.resize(1920, 1080);
        SavePicture(screen, "settlement_wide");
        WhenShown<TFsettlement_info>([](TFsettlement_info &question) {
            SavePicture(question, "TFsettlement_info");
            Press(question, Qt::Key_Return);
        });
        Press(screen, Qt::Key_Return);
    });
    EXPECT_EQ(Value("select concat_ws(' ', trim_scale(bkjz_xjfk), trim_scale(bkjz_yhkfk), trim_scale(bkjz_zlje)) from c_bkjz"),
              "220 100 80");
    EXPECT_EQ(Value("select ctxx_ctzt from c_ctxx where ctxx_mc = 'A1'"), "0");
}
