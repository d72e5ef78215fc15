/*
 * Prints stock documents in two ways, from an entry still on the form and from a posted document,
 * and compares the report's template, values and number of lines. PostStockEntry links the two: it
 * posts the entry and gives the number by which the document is printed again.
 */
#include "rules/receipts/stock_document_print.h"

#include "tests/rules/stock/stock_test.h"
#include "tests/support/report_paper.h"

class StockDocumentPrintTest : public StockTest {
protected:
    QString Printed(const QStringList &names) // the last report: "template|value|…|number of lines"
    {
        const ReportData &report = prompts.reports.back().data;
        QStringList texts{report.templateName};
        for (const QString &name : names) texts << report.values.value(name, "?");
        return texts.join('|') + '|' + QString::number(report.lines.size());
    }
};

TEST_F(StockDocumentPrintTest, TheFormAndTheReprintEachHaveTheirWords)
{
    // 2 × 2.6667 = 5.3334 is shown as 5.33, while the unit price in the line keeps all its
    // decimals.
    StockEntry entry = Entry(Doc::Purchase, {Line("101", "2", "2.6667")});
    entry.date = "2025-03-04";
    entry.issuedTo = kitchen;
    entry.remark = "it's";
    PrintStockEntry(dm, entry);
    EXPECT_EQ(Printed({"日期", "入库领料", "应付金额", "备注"}),
              "rkd.rgf|2025/3/4|入库后直接领料；领料部门：默认出品部|5.33|it's|1");
    EXPECT_EQ(prompts.reports.back().data.lines[0]["dj"], "2.6667");

    // The reprint writes the date with leading zeros, leaves the issue to the kitchen empty and
    // names supplier and warehouse.
    PrintStockDocument(dm, PostStockEntry(dm.db, entry));
    EXPECT_EQ(Printed({"日期", "入库领料", "入库单位", "联系人", "收货仓库"}),
              "rkd.rgf|2025-03-04||供货商：城南粮油批发|老王|默认仓库|1");

    entry = Entry(Doc::Loss, entry.lines);
    PrintStockEntry(dm, entry);
    EXPECT_EQ(Printed({"单据类型"}), "ckd.rgf|报损|1");
    PrintStockDocument(dm, PostStockEntry(dm.db, entry));
    // The same loss is called 报损 on the form and 盘亏 on the reprint.
    EXPECT_EQ(Printed({"单据类型", "出库单位"}), "ckd.rgf|盘亏||1");
    PrintStockDocument(dm, Post(Doc::TransferOut, entry.lines));
    EXPECT_EQ(Printed({"出货仓库", "调入仓库"}), "dbd.rgf|默认仓库|吧台仓库|1");
}

TEST_F(StockDocumentPrintTest, ASettlementsDocumentNamesItsWarehouseAndNoPartnerOfTheSameCode)
{
    // The document has a partner code and name of its own but no lines. The name must be shown as
    // the production department, and the contact must stay empty even if a partner has the code K.
    dm.db.Execute("insert into s_djxx (djxx_bh, djxx_lx, djxx_ckckbh, djxx_ywdwbh, djxx_ywdwmc) "
                  "values ('CK1', 9, 'B', 'K', '吧台')");
    PrintStockDocument(dm, "CK1");
    EXPECT_EQ(Printed({"出货仓库", "出库单位", "联系人"}), "ckd.rgf|吧台仓库|出品部门：吧台||0");
    EXPECT_EQ(RefusalOf([&] { PrintStockDocument(dm, "CK2"); }), "单据[CK2]已经不存在！");
}

TEST_F(StockDocumentPrintTest, TheShippedTemplatesShowEveryValue)
{
    UseShippedTemplates();
    for (const StockSeries series : {StockSeries::In, StockSeries::Out, StockSeries::Transfer}) {
        const ReportData sample = SampleStockDocument(series);
        const QString text = PrintedText(sample, sample.templateName);
        // A bracket on the paper would be a placeholder without a value.
        EXPECT_FALSE(text.contains('[')) << text.toStdString();
        EXPECT_TRUE(text.contains("102 啤酒 瓶 24 4.50 108.00")) << text.toStdString();
        // An empty value would pass unnoticed, as any text contains it.
        for (const QString &value : sample.values) EXPECT_TRUE(text.contains(value)) << value.toStdString();
    }
}
