/*
 * Drives the base station and handset lists of the settings page by keys and clicks, then checks
 * what the tables c_jzsz and c_dcbsz hold. One test carries its rows from step to step, so the
 * steps can't be reordered. The work for a dialog is handed to WhenShown before the click or key
 * that opens it, and an expected box is announced before the key that raises it.
 */
#include "screens/basics/tfsys_wireless.h"

#include "screens/basics/tfwirebase_edit.h"
#include "screens/basics/tfwireless_edit.h"
#include "tests/screens/catalogue/setup_page_test.h"
#include "tests/support/refusal.h"

namespace {

const QString basesTab = "无线点菜（下单）基站设置", handsetsTab = "无线下单、手持机设置";

// The dialog has to survive the refusal, because callers go on typing into the same one.
void Refused(QWidget &dialog, const QString &why)
{
    ExpectBox(why);
    Press(dialog, Qt::Key_F5);
}

} // namespace

using WirelessPageTest = SetupPageTest<tfsys_wireless>;

TEST_F(WirelessPageTest, HandsetsFollowTheirBaseStation)
{
    // The handset refers to its station by number and by port, so a change of the station's port
    // has to reach this row too.
    dm.db.ExecuteScript(
        "insert into c_jzsz (jzsz_bh, jzsz_jk, jzsz_bz) values (3, 'COM1', 'first'), (4, 'COM3', 'other');"
        "insert into c_dcbsz (dcbsz_bh, dcbsz_xlh, dcbsz_jzbh, dcbsz_jcjk) values ('01', 'A', 3, 'COM1')");
    Open(basesTab);
    WhenShown<tfwirebase_edit>([](tfwirebase_edit &base) {
        for (const char *number : {"0", "12", "x"}) {
            Type(base, "基站编号：", number);
            Refused(base, "基站编号设置不正确。编号应该是1~9的数字！");
            // The whole rejected entry is left selected, so that the next typing replaces it.
            EXPECT_EQ(base.findChild<QLineEdit *>()->selectedText(), number);
        }
        // "03" is read as 3, as the message shows. The port is what clashes: with COM2 the same
        // number 3 is accepted.
        Type(base, "基站编号：", "03");
        Refused(base, "编号为：3连接端口为：COM1的基站已经存在。请检查确认！");
        Type(base, "连接端口：", "COM2");
        SavePicture(base, "base_station");
        Press(base, Qt::Key_F5);
    });
    Click(page, "添加");

    Grid &handsets = Open(handsetsTab);
    WhenShown<tfwireless_edit>([](tfwireless_edit &handset) {
        Refused(handset, "手持机|本机编号尚未设置！");
        Type(handset, "手持机|本机编号：", "01");
        Refused(handset, "该手持机|本机编号已经存在。请检查确认！");
        Type(handset, "手持机|本机编号：", "02");
        Refused(handset, "手持机|产品编号尚未设置！");
        Type(handset, "手持机|出厂编号：", "a");
        Refused(handset, "该手持机|产品编号已经存在。请检查确认！");
        Type(handset, "手持机|出厂编号：", "B");
        Type(handset, "本机所属无线基站：", "3号基站，接口：COM2");
        Click(handset, "营销员工");
        SavePicture(handset, "handset");
        Press(handset, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(handsets.Current()->Text("dcbsz_bh"), "02");
    EXPECT_EQ(handsets.Columns().back().Text(handsets.GetRows().back()), "作为所开餐台的服务员工、营销经理");
    SavePicture(page, "handsets");

    Open(basesTab);
    WhenShown<tfwirebase_edit>([](tfwirebase_edit &base) {
        // COM2 belongs to the other station 3 and COM3 to station 4. Both are refused, so a port
        // is unique across all numbers, and the message names the number being edited.
        for (const QString port : {"COM2", "COM3"}) {
            Type(base, "连接端口：", port);
            Refused(base, "编号为：3连接端口为：" + port + "的基站已经存在。请检查确认！");
        }
        Type(base, "连接端口：", "COM8");
        Press(base, Qt::Key_F5);
    });
    DoubleClickCell(page, "first");
    // Handset 01 followed its station from COM1 to COM8. Handset 02 kept COM2, because stations
    // that share number 3 are told apart by port.
    EXPECT_EQ(Value("select string_agg(dcbsz_jzbh || dcbsz_jcjk, ' ' order by id) from c_dcbsz"), "3COM8 3COM2");

    ExpectBox("确定要删除无线基站信息量吗？");
    Click(page, "删除");
    EXPECT_EQ(RefusalOf([this] { BaseStations(dm.db).Remove({"", 99}); }), "该记录已被其他操作员删除！");
    Open(handsetsTab);
    ClickCell(page, "01");
    WhenShown<tfwireless_edit>([](tfwireless_edit &handset) {
        // Handset 01 lost its station with the deletion above, so it can't be saved until another
        // is chosen.
        Refused(handset, "请选择一个所属的无线基站编号！");
        Type(handset, "本机所属无线基站：", "other");
        Refused(handset, "请选择一个所属的营业站点！");
        Type(handset, "本机所属营业站点：", "默认营业站点");
        Press(handset, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(handsets.Current()->Text("jzsz_bz"), "other");
    ExpectBox("确定要删除该点菜宝登记信息量吗？");
    Press(page, Qt::Key_Delete);
    EXPECT_EQ(Value("select string_agg(dcbsz_bh, ' ') from c_dcbsz"), "02");
}
