/*
 * Checks the import of document lines and partners from a spreadsheet. SheetReader finds the
 * captions and rows, the caller says which column holds what, and the import returns a report with
 * one text for each row it took or refused. A bad row costs only itself, but a row without a code
 * or name ends the import.
 */
#include "rules/stock/sheet_imports.h"

#include "tests/rules/stock/stock_test.h"
#include "tests/support/sheet_file.h"

class SheetImportsTest : public StockTest {};

TEST_F(SheetImportsTest, BadLinesAreNamedAndTheOthersTaken)
{
    // Gives 107 a barcode, so that the first row can name the goods by it.
    dm.db.Execute("update s_spxx set spxx_txm = '6901234567892' where spxx_bh = '107'");
    const SheetReader sheet(SheetFile(folder, {{"数量", "商品编码", "单价"},
                                               {"2.5", "6901234567892", "4"},
                                               {"1", "999", "1"},
                                               {"1,234", "101", "1"},
                                               {"", "102", ""},
                                               {"1", "", "1"},
                                               {"1", "103", "1"}}));
    // The columns count from 0. Empty cells for 102 become 0, while “1,234” is refused rather than
    // read as 1.234 or 1234. The row without a code ends the reading, which is why 103 is in
    // neither count.
    const ImportedLines imported = ImportLines(dm.db, sheet, {.code = 1, .price = 2, .quantity = 0});
    EXPECT_EQ(imported.report.join('\n'), "导入商品：6901234567892成功\n导入商品：999失败，商品不存在！\n"
                                          "导入商品：101失败，失败原因：“1,234”不是有效的数字！\n导入商品：102成功\n"
                                          "导入商品完成；导入成功2个，导入失败2个。");
    ASSERT_EQ(imported.lines.size(), 2u);
    EXPECT_EQ(Listed({imported.lines[0].AsRow(1), imported.lines[1].AsRow(2)}, {"bh", "jbsl", "zje"}),
              "107 2.5 10, 102 0 0");
}

TEST_F(SheetImportsTest, EachPartnerSucceedsOrFailsAlone)
{
    // Makes the database itself refuse one name, to show that the failure does not undo the
    // partner saved before it.
    dm.db.Execute("alter table s_wldw add check (wldw_mc <> '坏')");
    const SheetReader sheet(
        SheetFile(folder, {{"名", "欠"}, {"张三", "12.5"}, {"坏", "1"}, {"李四", "很多"}, {"", "1"}, {"王五", "1"}}));
    Partners partners(dm.db);
    const QStringList report = ImportPartners(partners, sheet, {.name = 0, .debt = 1}, Partner::Customer);
    EXPECT_TRUE(report.value(2).startsWith("导入往来单位：坏失败，失败原因："));
    EXPECT_EQ(report.last(), "导入往来单位完成；导入成功2个，导入失败1个");
    // A debt that is no number is taken as 0 here, whereas a bad number in a document line fails
    // the row.
    EXPECT_EQ(Listed(partners.List({Partner::Customer}), {"wldw_mc", "wldw_qcje"}), "幼儿园 0, 张三 12.5, 李四 0");
}

TEST_F(SheetImportsTest, AnExportedListComesBackWithoutItsBandsAndSums)
{
    // The first row holds bands over several columns, the second the real captions, and the last a
    // sum that must not become a partner.
    const SheetReader sheet(SheetFile(
        folder, {{"基本信息", "", "账款"}, {"名称", "联系人", "欠款"}, {"张三", "", "5"}, {"合计：1", "", "5"}}));
    EXPECT_EQ(sheet.Captions().join(' '), "名称 联系人 欠款");
    Partners partners(dm.db);
    ImportPartners(partners, sheet, {.name = 0, .debt = 2}, Partner::Customer);
    EXPECT_EQ(Listed(partners.List({Partner::Customer}), {"wldw_mc", "wldw_qcje"}), "幼儿园 0, 张三 5");
}
