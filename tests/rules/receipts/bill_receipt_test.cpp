/*
 * Compares what reaches the receipt printer, down to blanks and control codes, for the consumption
 * list of an unpaid bill and for the receipt of a settled one. Tests fill a bill through the
 * database, print it by number or from a loaded Settlement, and read the output with Printed,
 * which returns what has come since it was last called. Printer settings are stored per station
 * and stay in force until they are written again, so a test that changes several has to put each
 * back.
 */
#include "rules/receipts/bill_receipt.h"

#include "rules/front_profile.h"
#include "rules/receipts/print_bill.h"
#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/refusal.h"

#include <QCoreApplication>
#include <QImage>

namespace {

// The zero byte is appended as a QChar because a string literal would end at it. ESC ! with 0
// selects normal type.
const QString spacing = "\x1B\x32", normal = QString("\x1B!") + QChar(0);
// Chinese characters take two columns: 12 + 4 × 2 + 12 = 32, the width of the paper. The footers
// are centred by the same count.
const QString title = spacing + normal + Blanks(12) + "柳岸小馆" + Blanks(12) + "\n" + normal;
const QStringList footers = {Blanks(10) + "订座：123456" + Blanks(10), Blanks(11) + "欢迎再来！" + Blanks(11),
                             Blanks(32)};
// The columns are 12, 7, 6 and 7 wide, together 32, and the dish lines below follow them.
const QString headings = "项目        单价   数量  惠后   ";

// Four lines at A1: two portions of which one went back, a gift, and a weighed fish.
class BillReceiptTest : public ReceiptTest {
protected:
    // Dishes come to 116 + 8 + 91.80 - 58 = 157.80. The gift takes off 8, which leaves 149.80, and
    // the deposit of 50 leaves 99.80 to pay. The tests below build on these sums.
    void OpenBill()
    {
        Seat("KD1", "A1");
        dm.db.Execute("update c_bkkd set bkkd_jdsj = '2026-12-26 18:05', bkkd_fwy = '1001,1003', bkkd_yjje = 50");
        Order("KD1", "红烧肉", "2");
        Order("KD1", "啤酒", "1", "8", 2);
        Order("KD1", "清蒸鲈鱼", "1.35");
        Order("KD1", "红烧肉", "-1", "", 1);
        // The line of two portions has to know that one went back, since receipts that hide
        // returns print what is left of it.
        dm.db.Execute("update c_bkkdmx set bkkdmx_cphcsl = 1 where bkkdmx_cpsl = 2");
    }
    // Pays 99.80 with 200 in cash, so the change is 100.20. Commit answers with an empty text when
    // it succeeds.
    QString Settle()
    {
        Settlement settlement = Load("KD1");
        settlement.note = "下次靠窗";
        PayCash(settlement, "200");
        EXPECT_EQ(Commit(settlement), "");
        return settlement.number;
    }
};

} // namespace

// It says what the till would ask for now.
TEST_F(BillReceiptTest, ConsumptionListOfAnOpenBill)
{
    OpenBill();
    PrintConsumptionList(dm, "KD1");
    EXPECT_EQ(Printed(),
              Lines(QStringList{title + "消费清单" + Blanks(24), "单号:*" + Blanks(26),
                                "餐台:A1" + Blanks(13) + "人数:4人    ", "进店:2026-12-26 18:05" + Blanks(11),
                                "打印:NOW" + Blanks(11), "收银:*" + Blanks(26), rule32, headings, rule32,
                                "红烧肉      58     1     58     ", "[赠]啤酒    8      1     0      ",
                                "清蒸鲈鱼    68     1.35  91.8   ", rule32, "消费合计:157.80" + Blanks(17),
                                "优惠合计:8.00" + Blanks(19), "押金金额:50.00" + Blanks(18),
                                "应收合计:99.80" + Blanks(18), rule32, "贵宾联系人/签字:" + Blanks(16) + "\r\n\n"} +
                    footers + QStringList{" ", " "}));
}

TEST_F(BillReceiptTest, APaidBillHasNoListOfWhatIsDue)
{
    OpenBill();
    Settle();
    EXPECT_EQ(RefusalOf([&] { PrintConsumptionList(dm, "KD1"); }), "该账单已经结账或取消，不能打印消费清单！");
}

TEST_F(BillReceiptTest, ConsumptionListOfTheSettlementScreen)
{
    OpenBill();
    dm.printer.WriteFlag("one", "foodback", true);
    Settlement settlement = Load("KD1");
    // Waives 1.80 in memory without saving it. The list has to show it all the same: 8 + 1.80 =
    // 9.80 off, and 157.80 - 9.80 - 50 = 98 due.
    settlement.Waive({Money("1.80"), ""}, "0001");
    PrintConsumptionList(dm, settlement);
    const std::string printed = Printed();
    EXPECT_EQ(
        printed.substr(printed.find(headings.toStdString())),
        Lines(QStringList{headings, "红烧肉      58     2     116    ", "[赠]啤酒    8      1     0      ",
                          "清蒸鲈鱼    68     1.35  91.8   ", "[退]红烧肉  58     -1    -58    ", rule32,
                          "消费合计:157.80" + Blanks(17), "优惠合计:9.80" + Blanks(19), "押金金额:50.00" + Blanks(18),
                          "应收合计:98.00" + Blanks(18), rule32, "贵宾联系人/签字:" + Blanks(16) + "\r\n\n"} +
              footers + QStringList{"", ""}));

    // Only what is left, each dish once; whatever is printed, the lines are kept until this operator's next ones.
    dm.printer.WriteFlag("one", "foodback", false);
    dm.printer.WriteNumber("one", "printdetailtype", 3);
    // Zero copies: nothing reaches the printer, but the lines are still written to c_tempxpsj.
    dm.printer.WriteNumber("one", "billnum", 0);
    PrintConsumptionList(dm, settlement);
    EXPECT_EQ(Printed(), "");
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', xmmc, trim_scale(xmsl), trim_scale(xmje_zh), xmxlmc, xmdlmc), ', "
                    "' order by id) from c_tempxpsj where czy = $1",
                    dm.login.OperatorName),
              "红烧肉 1 58 热菜 菜品, [赠]啤酒 1 0 酒水 酒水, 清蒸鲈鱼 1.35 91.8 水产 菜品");
}

TEST_F(BillReceiptTest, TheSumsOfAListAddUpAsTheyArePrinted)
{
    Seat("KD1", "A1");
    // Exactly between two cents: 10.05 × 0.9 = 9.045 and the discount is 1.005. Rounding both up
    // would print 9.05 and 1.01, which add up to 10.06, so one has to be derived from the other.
    Order("KD1", "红烧肉", "1", "10.05");
    Plan("P", "0.9");
    Settlement settlement = Load("KD1");
    settlement.ApplyDiscountPlan("P");
    PrintConsumptionList(dm, settlement);
    const QString printed = QString::fromStdString(Printed()).simplified();
    EXPECT_TRUE(printed.contains("消费合计:10.05 优惠合计:1.01 应收合计:9.04")) << printed.toStdString();
}

TEST_F(BillReceiptTest, AWeighedFishAloneIsNoDiscount)
{
    Seat("KD1", "A1");
    // 2.343 × 68 = 159.324. The 0.004 lost in rounding must not turn up as a discount line between
    // the two sums, neither on the list nor on the receipt.
    Order("KD1", "清蒸鲈鱼", "2.343", "68");
    Settlement settlement = Load("KD1");
    PrintConsumptionList(dm, settlement);
    QString printed = QString::fromStdString(Printed()).simplified();
    EXPECT_TRUE(printed.contains("消费合计:159.32 应收合计:159.32")) << printed.toStdString();
    PayCash(settlement, "160");
    ASSERT_EQ(Commit(settlement), "");
    PrintSettledBill(dm, settlement.number);
    printed = QString::fromStdString(Printed()).simplified();
    EXPECT_TRUE(printed.contains("消费合计:159.32 应收合计:159.32")) << printed.toStdString();
}

TEST_F(BillReceiptTest, AListHasTheMinimumChargeAndNamesTheParty)
{
    // The 200 is meant for the bill and not for each guest, so one dish at 58 leaves 142 to
    // charge.
    dm.db.Execute("update c_ctlx set ctlx_zdxfje = 200, ctlx_zdxflx = 0");
    Seat("KD1", "A1");
    dm.db.Execute("update c_bkkd set bkkd_zctmc = 'A1+1'");
    Order("KD1", "红烧肉", "1", "58");
    PrintConsumptionList(dm, "KD1");
    const QString printed = QString::fromStdString(Printed()).simplified();
    // Blanks are removed altogether because the name and the amount of the shortfall stand in
    // different columns.
    for (const char *part : {"餐台:A1+1", "最低消费差额142", "应收合计:200.00"})
        EXPECT_TRUE(QString(printed).remove(' ').contains(part)) << part << printed.toStdString();
}

TEST_F(BillReceiptTest, SettledBill)
{
    OpenBill();
    // The time is read after Settle has run, as declarators are evaluated from left to right;
    // before that there is no settlement to read.
    const QString number = Settle(), paidAt = Value("select bkjz_jzrq from c_bkjz");
    PrintSettledBill(dm, number);
    // Unlike the list, the receipt keeps the deposit out of the sum due: 149.80 is covered by the
    // deposit of 50 and 99.80 in cash, and the 200 handed over less 99.80 gives the change.
    EXPECT_EQ(Printed(), Lines(QStringList{title + "结账单" + Blanks(26),
                                           "单号:" + number + Blanks(11),
                                           "餐台:A1" + Blanks(13) + "人数:4人    ",
                                           "进店:2026-12-26 18:05" + Blanks(11),
                                           "打印:NOW" + Blanks(11),
                                           "收银:admin" + Blanks(22),
                                           rule32,
                                           headings,
                                           rule32,
                                           "红烧肉      58     1     58     ",
                                           "[赠]啤酒    8      1     0      ",
                                           "清蒸鲈鱼    68     1.35  91.8   ",
                                           rule32,
                                           "消费合计:157.80" + Blanks(17),
                                           "优惠合计:8.00" + Blanks(19),
                                           "应收合计:149.80" + Blanks(17),
                                           rule32,
                                           "结账时间:" + paidAt,
                                           "支付金额:200.00",
                                           Blanks(17) + "押金金额:50.00",
                                           Blanks(17) + "现金支付:99.80",
                                           "找零金额:100.20",
                                           rule32,
                                           "结账备注:下次靠窗",
                                           "贵宾联系人/签字:" + Blanks(16) + "\r\n\n"} +
                               footers + QStringList{"", ""}));
}

TEST_F(BillReceiptTest, SettledBillShowsWhatItsGuestsWillAskAbout)
{
    OpenBill();
    const QString number = Settle();
    // The service charge prints as 20 × 0.9 = 18 and joins the shortfall of 30 under the other
    // items, 48 in all.
    dm.db.Execute("update c_bkkd set bkkd_fwf = 20, bkkd_fwfdzl = 0.9, bkkd_zdxfbzje = 30");
    dm.db.Execute("insert into c_hygl (m_bh, m_kh) values ('M1', '8001')");
    // The line break inside the invoice note has to come out as a blank, or it would break the
    // receipt's own line.
    dm.db.Execute("update c_bkjz set bkjz_hybh = 'M1', bkjz_hybcjf = 12.5, bkjz_fpykbz = '柳岸'||chr(10)||'公司', "
                  "bkjz_czkfk = 12345.6, bkjz_qtfk1 = 30, bkjz_gzje = 264");
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信支付' where fkfs_wz = 4");
    dm.printer.WriteNumber("one", "printdetailtype", 4);
    dm.printer.WriteFlag("one", "foodback", true);
    // The trailing blank checks that the number is found in spite of it.
    ReprintSettledBill(dm, number + " ");
    const std::string printed = Printed();
    for (const std::string &part :
         {Lines({"红烧肉      58     2     116    ", "[退]红烧肉  58     -1    -58    ", Blanks(21) + "热菜小计:58"}),
          Lines({"服务费用    20     1     18     ", "最低消费差额 30    1     30     ", Blanks(21) + "其它小计:48"}),
          Lines({"结账单(补打)" + Blanks(20)}),
          Lines({Blanks(15) + "储 值 卡:12345.60"}), // no longer than the paper is wide
          Lines({Blanks(17) + "微信支付:30.00", Blanks(17) + "挂账金额:264.00"}),
          Lines({"会员卡号:8001 本次积分:12.5", "发票信息:柳岸 公司"})})
        EXPECT_NE(printed.find(part), std::string::npos) << part << "is missing in\n" << printed;

    dm.db.Execute("update c_bkjz set bkjz_hybcjf = 0");
    ReprintSettledBill(dm, number);
    EXPECT_THAT(Printed(), testing::HasSubstr("会员卡号:8001")) << "it says who owes";
}

TEST_F(BillReceiptTest, TheDrawerOpensOnlyForMoneyThatComesIn)
{
    OpenBill();
    dm.printer.WriteFlag("one", "moneybox", true);
    // ESC p is the pulse that opens a cash drawer.
    const auto drawer = testing::HasSubstr("\x1Bp");
    PrintConsumptionList(dm, "KD1");
    EXPECT_THAT(Printed(), testing::Not(drawer));
    const QString number = Settle();
    PrintSettledBill(dm, number);
    EXPECT_THAT(Printed(), drawer);
    ReprintSettledBill(dm, number);
    EXPECT_THAT(Printed(), testing::Not(drawer));
}

TEST_F(BillReceiptTest, APartyOnWidePaperTableByTable)
{
    // The detail columns 20 + 8 + 6 + 6 + 8 fill the 48 of the wide paper, and the two header
    // fields share one line at 24 each.
    dm.db.Execute(
        "insert into c_xpys2 (xpys2_mc, xpys2_kd, xpys2_nr, xpys2_nrsfxs, xpys2_nrcd, xpys2_nrszh, xpys2_nrsx) values "
        "('80mm', 48, '餐台名称', 1, 24, 1, 1), ('80mm', 48, '服务生', 1, 24, 1, 2), ('80mm', 48, '项目名称', 1, 20, 0, 1), "
        "('80mm', 48, '项目单价', 1, 8, 0, 2), ('80mm', 48, '项目数量', 1, 6, 0, 3), ('80mm', 48, '项目单位', 1, 6, 0, 4), "
        "('80mm', 48, '惠后金额', 1, 8, 0, 5)");
    dm.printer.WriteText("one", "billstyle", "80mm");
    dm.printer.WriteNumber("one", "titlefontstyle", 3);
    dm.printer.WriteNumber("one", "printdetailtype", 4);
    dm.printer.WriteFlag("one", "autoadd", true);
    Seat("KD1", "A1", "KD1");
    Seat("KD2", "A2", "KD1");
    // One waiter serves both tables, and the receipt must name him once.
    dm.db.Execute("update c_bkkd set bkkd_fwy = case bkkd_bh when 'KD1' then '1003' else '1001,1003' end");
    // Rice is ordered twice with the fish in between. With autoadd on, both lines merge into 6
    // portions for 12, and each table counts 6 + 1 = 7 items.
    for (const char *bill : {"KD1", "KD2"})
        Order(bill, "米饭", "4"), Order(bill, "水煮鱼", "1"), Order(bill, "米饭", "2");
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpdw = '份'");

    const auto dishes = [&](const char *table) {
        return Lines({QString("餐台:%1 消费项目总数:7").arg(table) + Blanks(26),
                      "米饭                2       6     份    12      ", Blanks(37) + "主食小计:12",
                      "水煮鱼              78      1     份    78      ", Blanks(37) + "水产小计:78"});
    };
    // Loaded through the second bill, yet both tables of the party belong to it: 2 × (12 + 78) =
    // 180.
    Settlement settlement = Load("KD2");
    for (const bool isSettled : {false, true}) {
        if (isSettled) {
            PayCash(settlement, "180");
            EXPECT_EQ(Commit(settlement), "");
            ReprintSettledBill(dm, settlement.number);
        } else {
            PrintConsumptionList(dm, settlement);
        }
        const std::string printed = Printed();
        // Both tables' blocks are joined into one string with the closing rule, so their order is
        // checked and nothing may stand between them.
        for (const std::string &part :
             {Lines({Blanks(8) + "柳岸小馆" + Blanks(8)}), Lines({"王小梅,陈小静" + Blanks(4)}),
              dishes("A1") + dishes("A2") + Lines({QString(48, '-')})})
            EXPECT_NE(printed.find(part), std::string::npos) << part << "is missing in\n" << printed;
    }
}

TEST_F(BillReceiptTest, PaperFollowsTheSettings)
{
    OpenBill();
    QImage logo(10, 30, QImage::Format_RGB32);
    logo.fill(Qt::black);
    ASSERT_TRUE(logo.save(folder.path() + "/logo.bmp"));
    // The setting outlives the call, which is why several are written back to their usual value
    // before the next one is tried.
    const auto print = [&](const char *key, const QString &value) {
        dm.printer.WriteText("one", key, value);
        PrintConsumptionList(dm, "KD1");
        return QString::fromStdString(Printed());
    };
    const QString usual = print("billnum", "1");
    EXPECT_EQ(print("billnum", "2"), usual + usual);
    EXPECT_EQ(print("billnum", "-1"), "");
    dm.printer.WriteNumber("one", "billnum", 1);
    EXPECT_EQ(print("blanknum", "0"), usual.chopped(2));
    EXPECT_EQ(print("blanknum", "-1"), usual.chopped(4));
    dm.printer.WriteNumber("one", "blanknum", 1);
    EXPECT_EQ(print("cutpaper", "1"), usual + "\x1D\x56\x31");
    dm.printer.WriteNumber("one", "cutpaper", 0);
    EXPECT_EQ(print("imagepath", folder.path() + "/no.bmp"), usual);
    // ESC 3 with 0x18 sets the line spacing to 24 dots, the height of one strip of the image. The
    // last \n is no line end but the low byte of the width after ESC * !, here 10 dots.
    EXPECT_TRUE(print("imagepath", folder.path() + "/logo.bmp").startsWith(spacing + "\x1B@\n\x1B\x33\x18\x1B*!\n"));
    dm.printer.WriteText("one", "imagepath", "");
    EXPECT_EQ(print("billstyle", "删除的样式"), usual) << "the built-in one takes its place";
    dm.printer.WriteNumber("one", "printertype", 4);
    // Doubled letters leave room for 16 columns: 4 + 8 + 4.
    EXPECT_TRUE(print("titlefontstyle", "3")
                    .startsWith(spacing + "\x1D!\x11" + Blanks(4) + "柳岸小馆" + Blanks(4) + "\n\x1D!" + QChar(0)))
        << "twice as wide, the title still stands in the middle";

    // The title still has double width from the call before: 8 narrow blanks, 16 columns of text
    // and 8 more blanks make 32.
    EXPECT_TRUE(print("printertype", "1").contains("\x0C" + Blanks(8) + "柳岸小馆"))
        << "these printers leave blanks narrow";

    EXPECT_TRUE(RefusalOf([&] { print("printtype", "0"); }).startsWith("没有打印："));
    EXPECT_EQ(Printed(), "");
    // This type goes to the report window instead of the printer, so no bytes arrive but one
    // report is recorded.
    EXPECT_EQ(print("printtype", "2"), "");
    EXPECT_EQ(prompts.reports.size(), 1u);
}

TEST_F(BillReceiptTest, ABillThatIsGoneIsNotPrinted)
{
    EXPECT_THROW(ReprintSettledBill(dm, "JZ1"), Error);
    EXPECT_EQ(Printed(), "");
}

TEST_F(BillReceiptTest, TheCashierHearsOfAReceiptThatWasNotWritten)
{
    OpenBill();
    dm.printer.WriteText("one", "printer", "/no/such/printer");
    dm.printer.WriteNumber("one", "billnum", 2);
    prompts.Expect("小票没有打印出来。<br>请检查打印机[/no/such/printer]，然后重新打印！");
    PrintConsumptionList(dm, "KD1");
    EXPECT_EQ(Printed(), "");
    // Runs the event loop so that the notice can reach the cashier; Printed has waited for the
    // writing before. Two copies fail but one notice is expected.
    QCoreApplication::processEvents();
}

TEST_F(BillReceiptTest, AStationWithoutAPrinterSaysSoOnceToEachCashier)
{
    OpenBill();
    const QString number = Settle(), advice = "小票没有打印出来。<br>请在“前台设置”中选择小票打印机，然后重新打印！";
    dm.printer.WriteText("one", "printer", "");
    const auto settle = [&] {
        PrintSettledBill(dm, number);
        Printed(); // waits
        QCoreApplication::processEvents();
    };
    prompts.Expect(advice);
    // Two receipts fail, and the notice is expected for the first alone.
    for (int bill = 0; bill < 2; ++bill) settle();
    prompts.Expect(advice);
    ReprintSettledBill(dm, number); // he wants it
    // Lets the notice of the reprint come through and stays silent about its own receipt.
    settle();

    const WorkingAs touch(touchFront); // where that window has another name
    // Another operator has not been told yet, so the notice comes again, now with the path of the
    // touch front.
    dm.login.OperatorId = 77;
    prompts.Expect("小票没有打印出来。<br>请在“其它操作”→“系统功能设置”中选择小票打印机，然后重新打印！");
    settle();
}
