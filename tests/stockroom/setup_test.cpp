/*
 * Plays an operator in the stockroom's setup screens: the tests click, type and press keys in real
 * windows, then read the result from the screen or straight from the tables. Boxes are announced
 * with ExpectBox before the action that raises them, and a dialog gets its script from WhenShown
 * before the click that opens it. Where another operator has to interfere, a test changes the
 * tables directly while the form is open.
 */
#include "rules/catalogue/dish_categories.h"
#include "rules/stock/goods.h"
#include "screens/stock/tfgoodsedit.h"
#include "screens/stock/tfstockedit.h"
#include "screens/stock/tfsys_stock.h"
#include "stockroom/common/stockroom_variant.h"
#include "tests/stockroom/stockroom_test.h"
#include "tests/support/seen.h"

class StockroomSetupTest : public StockroomTest {};

TEST_F(StockroomSetupTest, GoodsMayShareANameAndTheirDishStaysOffTheMenu)
{
    QWidget &page = Open("系统设置", "货品或计价单位");
    EXPECT_NE(Shown(page, {"dwzh_ddw"}), "");
    Click(page, "物料信息管理");
    WhenShown<tfgoodsedit>([](tfgoodsedit &dialog) {
        Type(dialog, "物料名称：", "啤酒");
        Type(dialog, "基本单位：", "瓶");
        Type(dialog, "条 形 码：", "690");
        Enter(dialog); // the scanner's Enter doesn't save
        Click(dialog, "添加一个以此物料为成份的菜品");
        Type(dialog, "菜品编号：", "D1");
        static_cast<ChoiceEdit &>(Field(dialog, "菜品类型：")).SetValue("08");
        // No price was typed, so saving asks first.
        ExpectBox("标准售价是0.00元，顾客点[啤酒]不用付款。<br>确定这样保存吗？");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    Press(window, Qt::Key_Delete);
    // count(*) counts the joined rows and count(cdmx_cpbh) only those with a match in c_cdmx. So
    // "1 0" means that D1 has one row in c_cpcf and none in c_cdmx.
    EXPECT_EQ(
        Value("select concat(count(*), ' ', count(cdmx_cpbh)) from c_cpcf left join c_cdmx on cdmx_cpbh = cpcf_cpbh "
              "where cpcf_cpbh = 'D1'"),
        "1 0");

    Goods goods(dm.db, stockroom::stockroomVariant.catalogue);
    goods.Change({.code = "101", .soldAs = SoldAs{"D2", {"08"}}, .id = Seen(dm.db, "s_spxx", "101").id}, {});
    // concat skips nulls. A dish found in c_cpxx would give "D2D2", so "D2" alone means that the
    // goods keep the code while no such dish exists.
    EXPECT_EQ(Value("select concat(spxx_xsbh, cpxx_bh) from s_spxx left join c_cpxx on cpxx_bh = spxx_xsbh "
                    "where spxx_bh = '101'"),
              "D2");
}

TEST_F(StockroomSetupTest, AnOpeningBalanceIsForTheGoodsThatWereSeen)
{
    QWidget &form = Open("系统设置", "期初建账");
    // The code comes back, but on a new row: the form still holds the row that was deleted.
    dm.db.ExecuteScript(
        "delete from s_spxx where spxx_bh = '101';"
        "insert into s_spxx (spxx_bh, spxx_mc, spxx_lxbh) select '101', '洗洁精', min(splx_bh) from s_splx");
    const QString gone = "所选的物料已被其他操作员删除！";
    ExpectBox(gone);
    Click(form, "添加(F4)");
    ExpectBox(gone);
    Click(form, "修改(F5)");
    EXPECT_TRUE(Shown(form, {"spxx_mc"}).startsWith("洗洁精"));
    EXPECT_EQ(Stock(main, "101"), "20 12");
}

TEST_F(StockroomSetupTest, AStockRowKeepsItsWarehouseAndTheBuiltInOneMayStop)
{
    dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh) values ('B', '101')");
    WhenShown<tfsys_stock>([this](tfsys_stock &page) {
        SavePicture(page, "stockroom_warehouses");
        WhenShown<tfstockedit>([this](tfstockedit &dialog) {
            Click(dialog, "停止使用");
            ExpectBox("该仓库正在被出品方案使用，不允许停止使用！");
            Press(dialog, Qt::Key_F5);
            // This removes what the first F5 was refused for, so the second needs no box.
            dm.db.Execute("delete from c_cpfamx");
            Press(dialog, Qt::Key_F5);
        });
        DoubleClickCell(page, "默认仓库");
        ClickCell(page, "吧台仓库");
        ExpectBox("该仓库信息已经被使用，不允许删除！");
        Click(page, "删除");
        Press(page, Qt::Key_Escape);
    });
    Open("系统设置", "仓库设置");
    EXPECT_EQ(Value("select ckxx_jy from s_ckxx where ckxx_xtnz = 1"), "1");
}

TEST_F(StockroomSetupTest, ANewDishCategoryHasADatedCodeAndCanBeOrderedFrom)
{
    DishCategories categories(dm.db);
    const QString code = categories.Save({.name = "烟", .bigCategory = {"01"}}, {}, DishCategories::NewCode::Dated);
    EXPECT_EQ(code, QDate::currentDate().toString("yyMMdd") + "00010001");
    EXPECT_EQ(Value("select count(*) from c_cpfamx where cpfamx_cpxlbh = $1", code), "1");
    // A plain code has two characters, against fourteen for the dated one above.
    EXPECT_EQ(categories.Save({.name = "茶", .bigCategory = {"01"}}).size(), 2);
}
