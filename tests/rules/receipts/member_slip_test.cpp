/*
 * Prints the slips a member gets for a top-up or a package, first as plain text and then through
 * the shipped templates. The settings are written before a print and take effect on a MemberSlip
 * that already exists. Plain slips are read back from the folder that serves as printer, and slips
 * by template from prompts.reports.
 */
#include "rules/receipts/member_slip.h"

#include "rules/receipts/member_slip_settings.h"
#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/refusal.h"
#include "tests/support/report_paper.h"

namespace {

// The escape character in the name must not reach the printer as a command; the plain slip shows a
// blank in its place. 100 is paid and 120 credited.
const Thycz_XP payment{
    {"800001", "张\x1B先生", "金卡"}, Money("100"), Money("120"), "现金", "熟客", "小张", "2026-05-01 18:30"};
const PackageItems items = {
    {.dish = "FN26050100010001", .name = "啤酒", .description = "限次刷卡，单次充值可刷卡总次数10"},
    {.dish = "7", .name = "包间", .inMinutes = true, .description = "60"}};

} // namespace

TEST_F(ReceiptTest, AMembersSlipsInPlainText)
{
    const MemberSlip slip(prompts);
    // No layout has been written yet, so there is no printer to print to.
    EXPECT_TRUE(RefusalOf([&] { slip.PrintTopUpReceipt(payment); }).contains("选择打印机"));
    MemberSlipLayout layout{.printer = folder.path() + "/paper/",
                            .title1 = "柳岸小馆卡",
                            .footer2 = "欢迎再来",
                            .opensDrawer = true,
                            .copies = 2,
                            .emptyLines = 1};
    layout.Write();
    // The title is 10 columns wide, so (32 - 10) / 2 = 11 blanks centre it.
    const QStringList head = {Blanks(11) + "柳岸小馆卡", rule32,          "时间：2026-05-01 18:30", "会员卡号：800001",
                              "会员姓名：张 先生",       "会员类型：金卡"};
    const QStringList foot = {"付款方式：现金", "备注：熟客", "操作员：小张", rule32, "欢迎再来", ""};
    slip.PrintTopUpReceipt(payment);
    ASSERT_TRUE(Printers::WaitUntilIdle(5000));
    // The file is read raw because Printed turns the bytes into text. The drawer's bytes must come
    // once, before the first copy, and not again before the second.
    QFile file(QDir(layout.printer).entryInfoList(QDir::Files).value(0).filePath());
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QStringList copy = head + QStringList{"会员储值金额：100.00", "实际存入金额：120.00"} + foot;
    EXPECT_EQ(file.readAll(), QByteArray::fromHex("1B70003CFF") + GbkBytes((copy + copy).join('\n') + '\n'));
    // Without this the next call of Printed would find the file as well.
    file.remove();

    layout.opensDrawer = false;
    layout.copies = 1;
    layout.Write();
    slip.PrintCountPackageReceipt(payment, items);
    // The dish's code is cut to its first 10 characters, and the name gets a row of its own above.
    const QStringList body = {rule32,
                              "编号     名称    类型   备注",
                              rule32,
                              "啤酒",
                              "FN26050100   计次  限次刷卡，单次充值可刷卡总次数10",
                              "包间",
                              "7            计时  60",
                              rule32,
                              "交费金额：100.00"};
    EXPECT_EQ(Printed("POS_Print"), Lines(head + body + foot));
    slip.Print_XP(payment.member, Money("100"), "小王", "小张");
    EXPECT_TRUE(Printed("POS_Print")
                    .ends_with(Lines({"会员类型：金卡", "储值金额：100.00", "营销员工：小王", "操作员：小张", rule32,
                                      "欢迎再来", ""})));
}

TEST_F(ReceiptTest, AMembersSlipsByTemplateOnEveryPaper)
{
    UseShippedTemplates();
    const MemberSlip slip(prompts);
    Thycz_XP plain = payment;
    plain.member.name = "张先生";
    // Paper 0 is left out. The other four give three slips each, 12 reports in all.
    for (int paper = 1; paper < slipPapers.size(); ++paper) {
        MemberSlipKinds{{false, paper}, {false, paper}, {false, paper}}.Write();
        slip.PrintTopUpReceipt(plain);
        slip.PrintCountPackageReceipt(plain, items);
        slip.Print_XP(plain.member, Money("100"), "小王", "小张");
    }
    ASSERT_EQ(prompts.reports.size(), 12u);
    // Reports go paper by paper, so index 8 = 2 × 3 + 2 is the third slip on the third paper.
    EXPECT_EQ(prompts.reports[8].data.templateName, "zjhy_21.rgf");
    const QStringList ownTexts[] = {
        {"100.00元", "120.00元", "熟客"}, {"100.00元", "啤酒", "包间", "计时"}, {"100.00", "小王"}};
    for (size_t i = 0; i < prompts.reports.size(); ++i) {
        const ReportData &report = prompts.reports[i].data;
        const QString text = PrintedText(report, report.templateName);
        EXPECT_FALSE(text.contains('[')) << text.toStdString();
        // The remainder by 3 picks the texts of the kind of slip; the member's details and the
        // operator must be on all of them.
        for (const QString &wanted : ownTexts[i % 3] + QStringList{"800001", "张先生", "金卡", "小张"})
            EXPECT_TRUE(text.contains(wanted)) << text.toStdString();
    }
}
