#include "frontdesk/settlement/tfsettlement.h"

#include "frontdesk/settlement/tfsettlement_any_agio.h"
#include "frontdesk/settlement/tfsettlement_changeuser.h"
#include "frontdesk/settlement/tfsettlement_free_agio.h"
#include "frontdesk/settlement/tfsettlement_hangup.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/settlement/tfsettlement_member_pass.h"
#include "frontdesk/settlement/tfsettlement_plan_agio.h"
#include "frontdesk/settlement/tfsettlement_selectmember.h"
#include "frontdesk/settlement/tfsettlement_unique_pay.h"
#include "rules/members/member_password.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QTimer>

namespace {

// "\n" is Enter, "\t" Tab.
void Keys(QWidget &form, const char *typed)
{
    for (const char *key = typed; *key; ++key) Press(form, *key == '\n' ? Qt::Key_Return : *key == '\t' ? Qt::Key_Tab : Qt::Key(*key));
}

// Serves a dialog with these keys, and F5 or Enter at the end.
template <class Form> void Serve(const char *typed, Qt::Key last = Qt::Key_F5)
{
    WhenShown<Form>([=](Form &form) {
        Keys(form, typed);
        SavePicture(form, form.windowTitle());
        Press(form, last);
    });
}

class SettlementScreenTest : public FrontDeskTest {
protected:
    void Seat(const QString &table, const QString &master = {})
    {
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_sfbd, bkkd_zdbh) select 'KD' || ctxx_bh, "
            "ctxx_bh, ctxx_mc, 4, to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), $2, $3 from c_ctxx where ctxx_mc = $1",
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
            "bkkdmx_cpdj, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpzt, bkkdmx_jdr) select bkkd_bh, cpxx_bh, cpxx_mc, cpxx_xlbh, cpxx_dw, "
            "$3, $3, cpxx_bzdj, cpxx_bzdj, cpxx_bzdj * $3, 2, '王小梅' from c_bkkd, c_cpxx where bkkd_zctmc = $1 and cpxx_mc = $2",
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
    // Amounts of the only settlement, by the ends of their columns.
    std::string Settled(const QStringList &columns)
    {
        QStringList values;
        for (const QString &column : columns) values << Money(Value("select bkjz_" + column + " from c_bkjz")).Shortest();
        return values.join(' ').toStdString();
    }
};

} // namespace

TEST_F(SettlementScreenTest, ATableIsSettledWithTwoTenders)
{
    Seat("A1");
    for (const char *dish : {"凉拌黄瓜", "宫保鸡丁", "水煮鱼", "酸辣汤", "米饭", "啤酒"}) Order("A1", dish, 2);
    Settle("A1", [](tfsettlement &screen) {
        SavePicture(screen, "settlement");
        Serve<tfsettlement_unique_pay>("100");
        Press(screen, Qt::Key_F9);
        Keys(screen, "300");
        SavePicture(screen, "settlement_paid");
        screen.resize(1920, 1080);
        SavePicture(screen, "settlement_wide");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);
    });
    EXPECT_EQ(Settled({"xfzje", "yhkfk", "xjfk", "zlje"}), "320 100 220 80");
    EXPECT_EQ(Value("select ctxx_ctzt from c_ctxx where ctxx_mc = 'A1'"), "0");
}

TEST_F(SettlementScreenTest, AMemberSettlesForHisParty)
{
    Seat("A1", "A1"), Seat("A2", "A1"), Seat("荷花", "A1");
    for (const char *dish : {"凉拌黄瓜", "宫保鸡丁", "水煮鱼"}) Order("A1", dish, 2);
    for (const char *dish : {"红烧肉", "米饭", "啤酒"}) Order("A2", dish, 3);
    Order("荷花", "香辣蟹", 1);
    dm.db.Execute("update c_bkkd set bkkd_yjje = 50 where bkkd_zctmc = 'A1'");
    dm.db.Execute("update c_hygl set m_mm = $1 where m_kh = '800001'", StoredPassword("123"));
    dm.db.Execute(
        "insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl, hyjcjl_rq) select '0000000001', cpxx_bh, 10, '2000-01-01 00:00' "
        "from c_cpxx where cpxx_mc in ('啤酒', '红烧肉')");
    Settle("A2", [](tfsettlement &screen) {
        SavePicture(screen, "settlement_party");
        WhenShown<TFsettlement_selectmember>([](TFsettlement_selectmember &dialog) {
            QTimer::singleShot(0, &dialog, [&dialog] {
                Keys(dialog, "800001\n ");
                SavePicture(dialog, "TFsettlement_selectmember");
                Serve<tfsettlement_member_pass>("123", Qt::Key_Return);
                Press(dialog, Qt::Key_F5);
            });
        });
        Press(screen, Qt::Key_F2);
        SavePicture(screen, "settlement_member");

        Serve<TFsettlement_hangup>("100\n");
        Press(screen, Qt::Key_F3);
        Serve<tfsettlement_plan_agio>("");
        Press(screen, Qt::Key_F4);
        WhenShown<tfsettlement_any_agio>([](tfsettlement_any_agio &dialog) {
            Keys(dialog, " \n0.9\n");
            SavePicture(dialog, "tfsettlement_any_agio");
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F6);
        WhenShown<tfsettlement_free_agio>([](tfsettlement_free_agio &dialog) {
            Keys(dialog, "10\n");
            Press(dialog, Qt::Key_Down); // the first reason
            Press(dialog, Qt::Key_Return);
        });
        Press(screen, Qt::Key_F7);
        Serve<tfsettlement_unique_pay>("");
        Press(screen, Qt::Key_F8);
        Click(screen, "显示付款、开发票明细");
        SavePicture(screen, "settlement_details");
        Serve<TFsettlement_info>("");
        Press(screen, Qt::Key_F5);
    });
    EXPECT_EQ(Settled({"xfzje", "yjje", "yhzje", "gzje", "cskcje", "czkfk", "ssje"}), "");
}
