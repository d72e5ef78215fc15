#include "rules/receipts/handover_sheet.h"
#include "tests/rules/accounts/accounts_test.h"
#include "tests/support/report_paper.h"

namespace {

const QString day = "2026-05-01 ";

class ShiftHandoverTest : public AccountsTest {
protected:
    Shift At(const QString &time) { return handover.ComputeShiftTakings(QDateTime::fromString(day + time, "yyyy-MM-dd HH:mm")); }
    Shift HandOver(const QString &time, const QString &receiver, const char *handedUp = "0", const char *floatLeft = "0")
    {
        Shift shift = At(time);
        shift.handedUp = Money(handedUp);
        shift.floatLeft = Money(floatLeft);
        prompts.Expect("确定要进行交班操作吗？");
        const auto logIn = [&] {
            dm.login.OperatorName = receiver;
            return true;
        };
        EXPECT_EQ(handover.HandOver(shift, logIn), ShiftHandover::Outcome::Done);
        return shift;
    }
    // A settlement and a repayment with 1 to 6 times the amount in the six tenders, and a top-up by bank card.
    void Take(const QString &time, const QString &cashier, int amount)
    {
        const QString number = QString::number(++documents_);
        dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_czy, bkjz_xjfk, bkjz_czkfk, bkjz_yhkfk, bkjz_djqfk, bkjz_qtfk1, "
                      "bkjz_qtfk2) values ('JZ' || $1, $2, $3, $4::int, $4 * 2, $4 * 3, $4 * 4, $4 * 5, $4 * 6)",
                      number, day + time, cashier, amount);
        dm.db.Execute("insert into c_hyfk (hyfk_bh, hyfk_fkrq, hyfk_czy, hyfk_xjfk, hyfk_czkfk, hyfk_yhkfk, hyfk_djqfk, hyfk_qtfk1, "
                      "hyfk_qtfk2) values ('HK' || $1, $2, $3, $4::int, $4 * 2, $4 * 3, $4 * 4, $4 * 5, $4 * 6)",
                      number, day + time, cashier, amount);
        TopUp(time, cashier, "银行卡", amount);
    }
    void TopUp(const QString &time, const QString &cashier, const QString &method, int amount)
    {
        dm.db.Execute("insert into c_hyczjl (hycz_bh, hycz_rq, hycz_czy, hycz_fkfs, hycz_czje, hycz_hybh) values ($1, $2, $3, $4, $5, $6)",
                      ++documents_, day + time, cashier, method, amount, msSun);
    }
    std::string Summary(const TakingsFilter &filter)
    {
        QStringList rows;
        for (const Row &row : Takings(dm.db).Summary(filter))
            rows << row.Text("czy") + ' ' + row.Text("mc") + ' ' + row.Text("cs") + ' ' + row.Amount("je").Shortest();
        return rows.join(", ").toStdString();
    }

    ShiftHandover handover{dm};

private:
    int documents_ = 0;
};

} // namespace

TEST_F(ShiftHandoverTest, EveryPaymentStandsInOneHandover)
{
    Take("09:00", "admin", 1);
    Take("11:59", "小张", 10); // at another till
    Take("12:00", "admin", 100);
    Take("12:01", "小张", 1000);
    Take("18:30", "admin", 10000);
    HandOver("12:00", "小张", "800", "200");
    HandOver("18:00", "admin", "0", "50");
    HandOver("22:00", "小张");

    EXPECT_EQ(Numbers("jbgl_qbjy, jbgl_xjsk, jbgl_jbzje", "c_jbgl"), "0 202 202, 200 2020 2220, -748 20000 19252");
    EXPECT_EQ(Value("select concat_ws(' ', sum(jbgl_xjsk)::int, sum(jbgl_czksk)::int, sum(jbgl_yhksk)::int, sum(jbgl_djqsk)::int, "
                    "sum(jbgl_qtsk1)::int, sum(jbgl_qtsk2)::int) from c_jbgl"),
              "22222 44444 77777 88888 111110 133332");
    EXPECT_EQ(Summary({day + "00:00", day + "23:59"}),
              "所有收款人 代金券 10 88888, 所有收款人 储值卡 10 44444, 所有收款人 其它付款1 10 111110, 所有收款人 其它付款2 10 133332, "
              "所有收款人 现金 10 22222, 所有收款人 银行卡 15 77777");
    const DateRange today{QDate(2026, 5, 1), QDate(2026, 5, 1)};
    EXPECT_EQ(handover.History(today, "").size(), 3u);
    EXPECT_EQ(handover.History(today, "小张").size(), 1u);
}

TEST_F(ShiftHandoverTest, DepositsAndTopUpsInOtherWays)
{
    dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_czy, bkjz_xjfk, bkjz_yjje, bkjz_fpje, bkjz_zqje, bkjz_gzje) "
                  "values ('JZ1', $1, 'admin', -50, 200, 1, 2, 3)",
                  day + "10:00");
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_jdsj, bkkd_czy, bkkd_yjje, bkkd_sfzd) values ('1', $1, 'admin', 30, 1), "
                  "('2', $1, 'admin', 200, 0)",
                  day + "09:00");
    TopUp("10:00", "admin", "其它付款1", 7);

    const Shift shift = At("12:00");
    EXPECT_EQ(shift.takings.tenders, (std::array<Money, 6>{Money("-50")}));
    EXPECT_EQ(shift.takings.deposits, Money("230"));
    EXPECT_EQ(shift.Total(), Money("180"));
    EXPECT_EQ((std::array{shift.takings.invoiced, shift.takings.vouchersHanded, shift.takings.charged}),
              (std::array{Money("1"), Money("2"), Money("3")}));

    TakingsFilter filter{day + "00:00", day + "23:59", "admin"};
    EXPECT_EQ(Summary(filter), "admin 其它付款1 1 7, admin 现金 2 180");
    filter.kind = TakingsFilter::Deposits;
    EXPECT_EQ(Summary(filter), "admin 现金 1 30");
    filter.kind = TakingsFilter::All;
    filter.tender = "其它付款1";
    const Rows receipts = Takings(dm.db).Receipts(filter);
    ASSERT_EQ(receipts.size(), 1u);
    EXPECT_EQ(receipts[0].Text("lx") + receipts[0].Text("m_kh"), "会员充值800004");
}

TEST_F(ShiftHandoverTest, OtherTendersCountByTheMethodsInUse)
{
    Take("09:00", "admin", 1); // cash 2, the others 10 and 12
    dm.db.Execute("insert into c_fkfs (fkfs_bh, fkfs_srlx, fkfs_wz) values ('6', 1, 5)");
    const std::pair<QStringList, const char *> cases[] = {
        {{}, "2"}, {{"00000000000005"}, "12"}, {{"6"}, "14"}, {{"00000000000005", "6"}, "24"}};
    for (const auto &[inUse, total] : cases) {
        dm.db.Execute("update c_fkfs set fkfs_jy = (fkfs_bh <> all($1::citext[]))::int where fkfs_xtnz = 0", inUse);
        EXPECT_EQ(At("12:00").Total(), Money(total));
    }
}

TEST_F(ShiftHandoverTest, NothingIsStoredWithoutAReceiver)
{
    Shift shift = At("12:00");
    prompts.Expect("确定要进行交班操作吗？", Answer::Cancel);
    EXPECT_EQ(handover.HandOver(shift, {}), ShiftHandover::Outcome::Declined);
    prompts.Expect("确定要进行交班操作吗？");
    EXPECT_EQ(handover.HandOver(shift, [] { return false; }), ShiftHandover::Outcome::NobodyLoggedIn);
    dm.db.Execute("update c_czy set czy_zt = 0 where czy_mc <> 'admin'");
    prompts.Expect("没有发现可接班的操作员信息，不能进行交班！");
    EXPECT_EQ(handover.HandOver(shift, {}), ShiftHandover::Outcome::Declined);
    EXPECT_EQ(Value("select count(*) from c_jbgl"), "0");
}

TEST_F(ShiftHandoverTest, Sheet)
{
    Take("09:00", "admin", 100);
    Shift shift = HandOver("12:00", "小张", "150", "50");
    shift.note = "钱箱里还有一张没有兑现的代金券";
    dm.printer.WriteNumber("one", "printtype", 0);
    PrintHandoverReport(dm, shift);
    QStringList lines{"当班开始:2000-01-01 00:00",
                      "当班结束:2026-05-01 12:00",
                      "----------营业情况--------------",
                      "前班结余:0.00",
                      "营业款总金额:200.00",
                      "    现金收入:200.00",
                      "  储值卡收入:400.00",
                      "  银行卡收入:700.00",
                      "  代金券收入:800.00",
                      "   其它收入1:1000.00",
                      "   其它收入2:1200.00",
                      "",
                      "挂账总金额:0.00",
                      "开发票金额:0.00",
                      "发放代金券:0.00",
                      "----------交接情况--------------",
                      "交接总金额:200.00",
                      "上交营业款:150.00",
                      "下放备用金:50.00",
                      "当班员工:admin",
                      "接班员工:小张",
                      "交接备注:钱箱里还有一张没有兑现",
                      "的代金券"};
    for (QString &line : lines)
        if (!line.isEmpty()) line = PadRight(line, 32);
    EXPECT_EQ(Printed("duty_pos"),
              "\x1B\x32" + Lines({Blanks(12) + "交班清单" + Blanks(12), ""}) + Lines(lines) + "\n接班人签字:\n\n\n\n\n\n");

    dm.printer.WriteText("one", "printer", "/no/such/printer");
    prompts.Expect("小票没有打印出来。<br>请检查打印机[/no/such/printer]，然后重新打印！");
    PrintHandoverReport(dm, shift);
    EXPECT_EQ(Printed("duty_pos"), "");
    QCoreApplication::processEvents();

    dm.printer.WriteNumber("one", "printtype", 2);
    PrintHandoverReport(dm, shift);
    UseShippedTemplates();
    const QString paper = PrintedText(prompts.reports.at(0).data, "onduty");
    EXPECT_TRUE(paper.contains("上交营业款 150.00 下放备用金 50.00") && !paper.contains('[')) << paper.toStdString();
}
