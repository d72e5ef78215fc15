/*
 * Drives the basic data page with key presses, clicks and dialogs against a demonstration
 * database, then checks what the lists show and what the tables hold. The fixture shows one page
 * per test, and Open() turns to a tab and focuses its grid before keys act on it. Dialog scripts
 * and expected boxes are set up ahead of the press or click that brings them up, since the checks
 * after it count on the dialog being closed. Rows written straight to the database need another
 * FormShow() before the lists are used.
 */
#include "screens/basics/tfsys_other.h"

#include "screens/basics/tfmakerequest.h"
#include "screens/basics/tfpaymoneytype.h"
#include "screens/basics/tftimegroup.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/tfinputmsg.h"

#include <QTabWidget>
#include <QTableView>
#include <QtTest/QTest>

class BasicDataTest : public DataModuleTest {
protected:
    // The values are tab indexes, so their order must match the page's tabs. EachListHasItsRight
    // also relies on it for its list of rights.
    enum Tab { MealPeriod, CookingRequest, ReturnReason, GiftReason, FreeReason, PayMethod };

    // The base class receives the address of boxes before boxes is constructed, so its constructor
    // may keep the pointer but not use it. The page is built last, once dm.db exists.
    BasicDataTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        page.FormShow();
        page.show();
    }

    // The cast is unchecked: every tab opened here must hold a ListPage.
    Grid &Open(Tab tab)
    {
        tabs().setCurrentIndex(tab);
        Grid &list = static_cast<ListPage *>(tabs().currentWidget())->GetGrid();
        list.setFocus();
        return list;
    }
    QTabWidget &tabs() { return *page.findChild<QTabWidget *>(); }

    // A second connection to the same database, playing another operator's station.
    std::unique_ptr<Database> otherStation = database.Connect();
    BoxPrompts boxes;
    tfsys_other page;
};

TEST_F(BasicDataTest, MealPeriodNamesAreUnique)
{
    dm.db.Execute("delete from c_jcsd");
    // The second row has jcsd_mkbh 1 and is left out of the query further down, yet its name still
    // counts as taken.
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_kssj, jcsd_mkbh) "
                  "values ('1', '早餐', '06:00', 0), ('2', '会议', '09:00', 1)");
    page.FormShow();
    // One dialog takes all four attempts: a refused F5 leaves it open for the next name, and the
    // last one saves. A name of two spaces counts as not filled in.
    WhenShown<TFtimegroup>([](TFtimegroup &dialog) {
        Type(dialog, "起始时间：", "11:00");
        Type(dialog, "时段名称：", "  ");
        ExpectBox("时段名称尚未填写！");
        Press(dialog, Qt::Key_F5);
        for (const char *taken : {"早餐", "会议"}) {
            Type(dialog, "时段名称：", taken);
            ExpectBox("该时段名称已经存在！");
            Press(dialog, Qt::Key_F5);
        }
        Type(dialog, "时段名称：", "午餐");
        SavePicture(dialog, "meal_period");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(Open(MealPeriod).Current()->Text("jcsd_qc"), "就餐时段：午餐，开始时间：11:00。");

    WhenShown<TFtimegroup>([](TFtimegroup &dialog) {
        Type(dialog, "起始时间：", "10:30");
        Press(dialog, Qt::Key_F5); // its own name is free
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select string_agg(jcsd_mc || jcsd_kssj, ',' order by id) from c_jcsd where jcsd_mkbh = 0"),
              "早餐06:00,午餐10:30");

    // The period is referenced by its code, so one row in c_tjcp holding that code is enough to
    // block the deletion.
    const QString lunch = Open(MealPeriod).Current()->Text("jcsd_bh");
    dm.db.Execute("insert into c_tjcp (tjcp_sdbh) values ($1)", lunch);
    ExpectBox("该就餐时段已经在“优惠方案”或“特价菜品”设置中被引用，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(BasicDataTest, ACookingRequestFallsBackToAllCategories)
{
    // With the table emptied, the new request gets code 01, and the queries below can do without a
    // where clause. SFLJ is made of the pinyin initials of the four characters typed.
    dm.db.Execute("delete from c_zzyq");
    const QString category = Value("select cpxl_mc from c_cpxl order by id limit 1");
    Grid &list = Open(CookingRequest);
    WhenShown<tfmakerequest>([&](tfmakerequest &dialog) {
        Type(dialog, "要求内容：", "少放辣椒");
        Type(dialog, "要求类型：", category);
        SavePicture(dialog, "cooking_request");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(list.Current()->Text("syfw"), category);
    EXPECT_EQ(Value("select zzyq_bh || zzyq_jm from c_zzyq"), "01SFLJ");

    // The fee is set behind the dialog and the category removed. Saving without typing anything
    // must then turn the category into -1, shown as 所有分类, and still keep the fee of 2.5.
    dm.db.Execute("update c_zzyq set zzyq_fyje = 2.5");
    dm.db.Execute("delete from c_cpxl where cpxl_mc = $1", category);
    page.FormShow();
    Open(CookingRequest);
    WhenShown<tfmakerequest>([](tfmakerequest &dialog) { Press(dialog, Qt::Key_F5); });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(list.Current()->Text("syfw"), "所有分类");
    EXPECT_EQ(Value("select zzyq_cpxlbh || ' ' || zzyq_fyje from c_zzyq"), "-1 2.5000");
}

TEST_F(BasicDataTest, ReasonsAreTypedIntoABox)
{
    struct Case {
        Tab tab;
        // The table value serves twice: tcyy gives the table c_tcyy and the column tcyy_mc.
        QString what, table;
        bool opensOnDoubleClick;
    };
    for (const Case &c : {
             Case{ReturnReason, "退菜原因", "tcyy", false},
             Case{GiftReason, "赠菜原因", "zcyy", false},
             Case{FreeReason, "免单原因", "mdyy", true},
         }) {
        Grid &list = Open(c.tab);
        const auto type = [&](const QString &prompt, const QString &text) {
            // Copies the strings, because the references passed to type() are gone by the time the
            // dialog runs this.
            WhenShown<TfInputMsg>([=](TfInputMsg &box) {
                Type(box, prompt, text);
                Press(box, Qt::Key_F5);
            });
        };
        // The blanks around the text must be trimmed before it is stored.
        type("请输入新增加的" + c.what + "信息：", " 老客户 ");
        Click(page, "添加");
        EXPECT_EQ(list.Current()->Text("reason"), "老客户");

        auto &table = *list.findChild<QTableView *>();
        // A dialog is scripted just for the list that opens on a double click; on the other two
        // the same clicks must leave the reason as it was.
        if (c.opensOnDoubleClick) type("请对" + c.what + "进行修改：", "常客");
        // visualRect() gives viewport coordinates, which is why the clicks go to the viewport and
        // not to the table.
        const QPoint cell = table.visualRect(table.currentIndex()).center();
        QTest::mouseClick(table.viewport(), Qt::LeftButton, {}, cell);
        QTest::mouseDClick(table.viewport(), Qt::LeftButton, {}, cell);
        EXPECT_EQ(list.Current()->Text("reason"), c.opensOnDoubleClick ? "常客" : "老客户");

        ExpectBox("确定要删除该" + c.what + "信息吗？");
        Press(page, Qt::Key_Delete);
        EXPECT_EQ(Value("select count(*) from c_" + c.table + " where " + c.table + "_mc in ('常客', '老客户')"), "0");
    }
}

TEST_F(BasicDataTest, ThereIsRoomForSixPaymentMethods)
{
    Grid &list = Open(PayMethod);
    // The limits tested below depend on starting with five, so the test stops here if the count
    // differs.
    ASSERT_EQ(list.GetRows().size(), 5);
    WhenShown<tfpaymoneytype>([&](tfpaymoneytype &dialog) {
        Type(dialog, "付款方式：", "微信");
        Type(dialog, "显示顺序：", "6");
        Click(dialog, "挂账回款"); // a new way is no cash, and settles bills
        SavePicture(dialog, "payment_method");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    const Row added = *list.Current();
    // Reads as name 微信, input type 1, display order 6, then both uses joined by a comma.
    EXPECT_EQ(added.Text("fkfs_mc") + added.Text("fkfs_srlx") + added.Text("fkfs_xh") + added.Text("fkfs_syfw"),
              "微信16宾客结账,挂账回款");
    // With six stored, the refusal comes at the click itself, before a dialog opens.
    ExpectBox("软件中的收款方式不允许超过6种！");
    Click(page, "添加");

    WhenShown<tfpaymoneytype>([](tfpaymoneytype &dialog) {
        Click(dialog, "宾客结账");
        Click(dialog, "挂账回款"); // the boxes were ticked as stored: now none is
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    EXPECT_EQ(list.Current()->Text("fkfs_syfw"), "");

    ExpectBox("确定要删除该付款方式信息吗？");
    // Brings the count back to five, so that the dialog opens again and the limit is met at saving
    // instead.
    Press(page, Qt::Key_Delete);
    WhenShown<tfpaymoneytype>([&](tfpaymoneytype &dialog) { // another station takes the last place meanwhile
        // The temporary connection lives until the end of this statement, long enough for Save().
        PaymentMethods(*database.Connect()).Save({.name = "支付宝"});
        ExpectBox("软件中的收款方式不允许超过6种！");
        Press(dialog, Qt::Key_F5);
        Press(dialog, Qt::Key_Escape);
    });
    Click(page, "添加");

    list.GoTo("00000000000001");
    ExpectBox("该收款方式是系统内置的收款方式，不允许修改！");
    Press(page, Qt::Key_Return);
    ExpectBox("该收款方式是系统内置的收款方式，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(BasicDataTest, EachListHasItsRight)
{
    dm.login.OperatorRightsGroup = "2";
    dm.db.Execute("delete from c_zzyq");
    page.FormShow();
    const QStringList rights{"就餐时段设置", "制作要求设置", "退菜原因设置",
                             "赠菜原因设置", "免单原因设置", "付款方式设置"};
    for (int tab = 0; tab < rights.size(); ++tab) {
        // Takes away one right at a time: for tab 2 the string is 11011111. A page that looked at
        // the wrong position would find a 1 and show no refusal.
        dm.login.RightsGlsz = QString("11111111").replace(tab, 1, "0");
        tabs().setCurrentIndex(tab);
        for (const char *button : {"添加", "修改", "删除"}) {
            if (tab == CookingRequest && QString(button) == "修改") continue; // an empty list comes before the right
            ExpectBox("当前操作员不具备[" + rights[tab] + "]的操作权限！");
            Click(page, button);
        }
        SavePicture(page, "basic_data_" + QString::number(tab));
    }
    // The last round left 11111011, so the right to cooking requests is held here, and Return on
    // the empty list is pressed with no box or dialog expected.
    Open(CookingRequest);
    Press(page, Qt::Key_Return);
}

TEST_F(BasicDataTest, ARowIsWhatTheOperatorSaw)
{
    Database &other = *otherStation;
    // Gives code, name, order and fkfs_jy in one string, so 9 微信支付 7 1 shows the typed name beside
    // both values written by the other station.
    const auto stored = [&] {
        return Value("select string_agg(concat_ws(' ', fkfs_bh, fkfs_mc, fkfs_xh, fkfs_jy), ',') from c_fkfs "
                     "where fkfs_bh = '9'");
    };
    Grid &list = Open(PayMethod);
    other.Execute("insert into c_fkfs (fkfs_bh, fkfs_mc, fkfs_wz) values ('9', '微信', 5)");
    page.FormShow();
    Open(PayMethod).GoTo("9");

    // Changed there before the dialog opens, and again while it is open: only what is changed here is written.
    other.Execute("update c_fkfs set fkfs_xh = 7 where fkfs_bh = '9'");
    WhenShown<tfpaymoneytype>([&](tfpaymoneytype &dialog) {
        other.Execute("update c_fkfs set fkfs_jy = 1 where fkfs_bh = '9'");
        Type(dialog, "付款方式：", "微信支付");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    EXPECT_EQ(stored(), "9 微信支付 7 1");

    // Deleted there, and its code belongs to another one by now.
    const auto replace = [&](const char *name) {
        other.Execute("delete from c_fkfs where fkfs_bh = '9'");
        other.Execute("insert into c_fkfs (fkfs_bh, fkfs_mc, fkfs_wz) values ('9', $1, 5)", name);
    };
    WhenShown<tfpaymoneytype>([&](tfpaymoneytype &dialog) {
        replace("支付宝");
        Type(dialog, "付款方式：", "微信");
        ExpectBox("该记录已被其他操作员删除，无法保存！");
        Press(dialog, Qt::Key_F5);
        Press(dialog, Qt::Key_Escape);
    });
    Click(page, "修改");
    EXPECT_FALSE(list.Current()) << "nobody has chosen the new one";
    ClickCell(list, "支付宝");
    // The button's caption doubles as the new row's name. Each round swaps the selected row,
    // expects the refusal and an empty selection, then selects the newcomer for the next round.
    for (const char *button : {"修改", "删除"}) {
        replace(button);
        ExpectBox("所选的付款方式已被其他操作员删除！");
        Click(page, button);
        EXPECT_FALSE(list.Current());
        ClickCell(list, button);
    }
    // The row named in the last round is still there, so the refused deletion did not hit the
    // newcomer with the same code.
    EXPECT_EQ(stored(), "9 删除 0 0");
}
