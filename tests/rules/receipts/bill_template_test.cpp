/*
 * Prints bills and deposit receipts through the shipped templates and compares the data handed to
 * the report with literal rows and values. The fixture seats a party at two tables, and each test
 * prints from it and looks at the newest entry in prompts.reports, so a print has to come before
 * any of the reading helpers. Where there is a sample for the designer, its names are compared
 * with those of the real report, which keeps the two from drifting apart.
 */
#include "rules/receipts/bill_template.h"

#include "rules/receipts/print_bill.h"
#include "rules/receipts/template_samples.h"
#include "rules/tables/bill_details.h"
#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/report_paper.h"

namespace {

class BillTemplateTest : public ReceiptTest {
protected:
    BillTemplateTest()
    {
        UseShippedTemplates();
        dm.printer.WriteNumber("one", "printtype", 2);
        dm.db.Execute("update c_xtxx set xtxx_dwmc = '柳岸小馆', xtxx_dwdh = '123456', xtxx_lxdz = '河边路8号'");
        Seat("1", "A1", "1");
        Seat("2", "A2", "1");
        // The last argument makes a line a return (1) or a gift (2). Bill 1 consumes 16 + 2 - 8 -
        // 2 + 8 = 16 and bill 2 consumes 50, hence the 66.00 below. The gift counts as consumed,
        // and its 8 comes off as a discount.
        Order("1", "啤酒", "2", "8");
        Order("1", "米饭", "1", "2");
        Order("1", "啤酒", "-1", "8", 1);
        Order("1", "米饭", "-1", "2", 1);
        Order("1", "啤酒", "1", "8", 2);
        Order("2", "红烧肉", "1", "50");
        // A deposit of 5 on both bills makes 10 for the party. The opening time ends in the bill's
        // number, so 12:01 on paper shows that it was taken from bill 1.
        dm.db.Execute("update c_bkkd set bkkd_yjje = 5, bkkd_fwy = '1001', bkkd_jdsj = '2026-05-01 12:0' || bkkd_bh");
        // Bill 2's dish is dated half an hour before those of bill 1, so that a list by time
        // differs from a list by bill.
        dm.db.Execute("update c_bkkdmx set bkkdmx_kssj = case bkkdmx_bh when '1' then '2026-05-01 12:30' "
                      "else '2026-05-01 12:00' end");
    }

    const ReportData &Last() { return prompts.reports.back().data; }
    std::string Rows()
    {
        QStringList rows;
        // A column missing from the line reads as an empty text here and shows up as a gap in the
        // comparison.
        for (const ReportData::Values &line : Last().lines)
            rows << line["项目名称"] + ' ' + line["项目数量"] + ' ' + line["折后金额"];
        return rows.join(", ").toStdString();
    }
    std::string Values(const QStringList &names)
    {
        QStringList values;
        // A name the report doesn't know becomes "?", which tells it from a value that is present
        // but empty.
        for (const QString &name : names) values << Last().values.value(name, "?");
        return values.join(' ').toStdString();
    }
    // The designer offers every name, and the shipped template asks for no other.
    void ExpectNamesOf(const ReportData &sample, const QString &picture)
    {
        const auto names = [](const ReportData::Values &values) {
            return QSet<QString>(values.keyBegin(), values.keyEnd());
        };
        EXPECT_EQ(Last().templateName, sample.templateName);
        EXPECT_EQ(names(Last().values), names(sample.values));
        // This has to be an ASSERT: the next line reads the first line of both and must not be
        // reached when just one of them has lines.
        ASSERT_EQ(Last().lines.empty(), sample.lines.empty());
        if (!sample.lines.empty()) { EXPECT_EQ(names(Last().lines[0]), names(sample.lines[0])); }
        EXPECT_FALSE(PrintedText(sample, picture + "-sample").contains('['));
        PrintedText(Last(), picture);
    }
    QString Settle(const char *cash = "100")
    {
        Settlement settlement = Load("1");
        PayCash(settlement, cash);
        EXPECT_EQ(Commit(settlement), "");
        return settlement.number;
    }
};

} // namespace

TEST_F(BillTemplateTest, OpenBill)
{
    PrintConsumptionList(dm, "1");
    EXPECT_EQ(prompts.reports.back().output, ReportOutput::Print);
    // With the other table of the party, as the till asks for it.
    EXPECT_EQ(Rows(), "啤酒 2 8.00, 米饭 0 0.00, 红烧肉 1 50.00");
    // 66 consumed less the gift of 8 and the deposits of 10 leaves 48.
    EXPECT_EQ(Values({"账单标题", "账单号", "餐台名称", "消费金额", "押金金额", "应收金额", "现金"}),
              "柳岸小馆宾客消费清单 * [A1]|A1,[A2]|A2 66.00 10.00 48.00 0.00");
    EXPECT_EQ(Last().values["值台员工"], Value("select ygxx_mc from c_ygxx where ygxx_bh = '1001'"));
    ExpectNamesOf(SampleBill(dm), "open_bill");

    dm.printer.WriteFlag("one", "viewfoodback", true);
    dm.printer.WriteFlag("one", "viewlist", true);
    PrintConsumptionList(dm, "1");
    EXPECT_EQ(prompts.reports.back().output, ReportOutput::Preview);
    EXPECT_EQ(Rows(),
              "啤酒 2 16.00, 米饭 1 2.00, [退]啤酒 -1 -8.00, [退]米饭 -1 -2.00, [赠]啤酒 1 0.00, 红烧肉 1 50.00");
}

TEST_F(BillTemplateTest, StaffAreNamedWhoeverHasTheirNumbersByNow)
{
    // The bill gets its number 1003 before the staff are renumbered, so it means the old employee.
    // Looking the names up by today's numbers would give 小新 for both.
    dm.db.ExecuteScript("update c_bkkd set bkkd_yxygbh = '1003'; update c_ygxx set ygxx_bh = 'old' || ygxx_bh;"
                        "insert into c_ygxx (ygxx_bh, ygxx_mc) values ('1001', '小新'), ('1003', '小新')");
    PrintConsumptionList(dm, "1");
    EXPECT_EQ(Values({"值台员工", "营销经理"}), "王小梅 陈小静");
    EXPECT_EQ(BillDetails(dm.db).WithLines({.code = "A1", .bill = "1"}, "").facts.waiters, "王小梅");
}

TEST_F(BillTemplateTest, WhileSettling)
{
    Plan("half", "0.5");
    Settlement settlement = Load("1");
    settlement.ApplyDiscountPlan("half");
    PrintConsumptionList(dm, settlement);
    EXPECT_EQ(Rows(), "啤酒 2 4.00, 米饭 0 0.00, 红烧肉 1 25.00");
    // The plan halves 8 + 50 = 58, which saves 29. With the gift of 8 that is 37 off, and 66 - 37
    // - 10 = 19 is left.
    EXPECT_EQ(Values({"餐台名称", "开台时间", "消费金额", "押金金额", "优惠金额", "应收金额"}),
              "A1,A2 2026-05-01 12:01 66.00 10.00 37.00 19.00");
    EXPECT_NE(Last().lines[0]["项目大类名称"], "");
    ExpectNamesOf(SampleBill(dm), "settling");
}

TEST_F(BillTemplateTest, SettledBill)
{
    const QString number = Settle();
    // The fee is added after the settlement, so it shows up as a row of 10 × 0.9 = 9.00 for each
    // of the two bills, while the amount due remains 48.
    dm.db.Execute("update c_bkkd set bkkd_fwf = 10, bkkd_fwfdzl = 0.9");
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信支付' where fkfs_wz = 4");
    ReprintSettledBill(dm, number);
    EXPECT_EQ(prompts.reports.back().output, ReportOutput::Print);
    EXPECT_EQ(Rows(), "啤酒 1 8.00, 啤酒 1 0.00, 红烧肉 1 50.00, 服务费用 1 9.00, 服务费用 1 9.00");
    EXPECT_EQ(Values({"账单标题", "餐台名称", "应收金额", "现金", "宾客支付", "找零"}),
              "柳岸小馆宾客结账清单(补打) A1、A2 48.00 48.00 100.00 52.00");
    ExpectNamesOf(SampleBill(dm), "settled");
    EXPECT_TRUE(PrintedText(Last(), "settled").contains("微信支付 0.00"));

    dm.printer.WriteNumber("one", "printtype", 1);
    dm.printer.WriteFlag("one", "viewbillorder", true);
    ViewSettledBill(dm, number);
    EXPECT_EQ(prompts.reports.back().output, ReportOutput::Preview);
    EXPECT_EQ(Rows(), "红烧肉 1 50.00, 服务费用 1 9.00, 服务费用 1 9.00, 啤酒 1 8.00, 啤酒 1 0.00");
}

TEST_F(BillTemplateTest, BanquetFillsThreePages)
{
    // Each crab has a price of its own, so no two of them can be merged into one row.
    for (int price = 1; price <= 80; ++price) Order("2", "香辣蟹", "1", qPrintable(QString::number(price)));
    const QString number = Settle("3300");
    // The limit holds with more than 80 dishes on the bill, so a query for each line would break
    // it.
    EXPECT_LE(Statements([&] { ReprintSettledBill(dm, number); }), 7);
    const QString paper = PrintedText(Last(), "banquet");
    EXPECT_EQ(paper.count('\f'), 3);
    EXPECT_EQ(paper.count("香辣蟹"), 80);
    // The crabs add up to 80 × 81 / 2 = 3240. With 8 for beer and 50 for pork, less 10 in
    // deposits, 3288 is due.
    EXPECT_TRUE(paper.contains("账单号：" + number) && paper.contains("应收金额 3288.00")) << paper.toStdString();
}

TEST_F(BillTemplateTest, DepositsArePreviewed)
{
    dm.printer.WriteNumber("one", "printtype", 0);
    PrintPrepaymentReceipt(dm, "1");
    EXPECT_EQ(prompts.reports.back().output, ReportOutput::Preview);
    const QString paper = PrintedText(Last(), "prepayment");
    // The receipt is for bill 1 alone, so it shows 5 and not the party's 10. The line break after
    // the 5 rules out further digits.
    EXPECT_TRUE(paper.contains("柳岸小馆预付押金清单") && paper.contains("预付押金（元） 5\n") && !paper.contains('['))
        << paper.toStdString();

    dm.db.Execute("insert into c_jcsp (jcsp_bh, jcsp_bkxm, jcsp_dqrq, jcsp_czy, jcsp_bz) "
                  "values ('1', '李女士', '2027-06-30', '小张', '易碎')");
    dm.db.Execute(
        "insert into c_jcspmx (jcspmx_jcdbh, jcspmx_spmc, jcspmx_spdw, jcspmx_jcsl) values ('1', '米酒', '坛', 1.5)");
    PrintDepositReceipt(dm, DepositKind::Goods, "1");
    EXPECT_EQ(Values({"单据标题", "寄存类型", "到期时间", "操作员", "备注", "脚注一"}),
              "柳岸小馆寄存单 商品寄存 2027-06-30 小张 易碎 订座：123456");
    EXPECT_TRUE(PrintedText(Last(), "goods").contains("米酒 坛 1.5\n"));
    ExpectNamesOf(SampleDeposit(dm, DepositKind::Goods), "goods");

    dm.db.Execute("insert into c_jcls (jcls_bh, jcls_jcgh, jcls_jcr, jcls_bz) values ('2', '8', '小刘', '雨伞')");
    PrintDepositReceipt(dm, DepositKind::Belongings, "2");
    // The operator comes from jcls_jcr here, whereas goods have theirs in jcsp_czy.
    EXPECT_EQ(Values({"寄存类型", "寄存柜号", "操作员", "备注"}), "随身物品寄存 8 小刘 雨伞");
    ExpectNamesOf(SampleDeposit(dm, DepositKind::Belongings), "belongings");
}
