/*
 * Repays the debts of one member and checks how money and waiver are shared among her bills. The
 * fixture settles two bills on her account and takes both into one repayment; a test then sets
 * amounts, announces the question and commits. The results are read from the shares, the bills,
 * the member's account, the log and the printed receipt. Refused repayments are checked for their
 * message and for leaving the bills as they were.
 */
#include "rules/accounts/repayment_record.h"
#include "rules/members/member_password.h"
#include "rules/receipts/repayment_receipt.h"
#include "tests/rules/accounts/accounts_test.h"
#include "tests/support/refusal.h"
#include "tests/support/report_paper.h"

namespace {

// The debt is fixed at 150.00, the sum of both bills. The text for what is paid may carry a waiver
// as well, as in "120.00元、免单30.00元".
QString Asked(const char *paid, const QString &question)
{
    return QString("会员[孙女士]欠款150.00元，本次回款") + paid + "。<br>" + question;
}

// Asked when money and waiver together stay below the debt; otherwise the question is inFull,
// which names the bills.
const QString inPart = "回款总金额少于欠款总金额。<br>确定继续对欠款单据进行部分回款吗？";

// Ms Sun owes 100 and 50, in the order of the list. She has 200 on her card and 150 points.
class RepaymentsTest : public AccountsTest {
protected:
    // Sets only cash and waiver. Amounts that a test has given to other tenders stay and are
    // committed with them.
    bool Repay(const char *cash, const char *waiver = "0")
    {
        repayment.By(Tender::Cash).amount = Money(cash);
        repayment.waiver = {Money(waiver), "店庆"};
        return repayments.CommitRepayment(repayment);
    }
    // One group for each bill repaid: money, waiver and points, in the order in which the bills
    // were served.
    std::string Shares() { return Numbers("hyfkmx_fkje, hyfkmx_mdje, hyfkmx_hybcjf", "c_hyfkmx"); }
    // The bill of 50 comes first here, as it was settled first, whereas Shares begins with the
    // 100.
    std::string Bills()
    {
        return Numbers("bkjz_gzje, bkjz_ysje, bkjz_yhzje, bkjz_mdyhje, bkjz_ssje, bkjz_hkje", "c_bkjz");
    }

    // Members are initialised in the order of their declaration, and this order counts: the 100 is
    // settled last and so heads the list, and repayment collects the debts only after both bills
    // exist.
    const QString fifty = Settle("A1", "50", msSun), hundred = Settle("A2", "100", msSun);
    const QString inFull = "确定对以下欠款账单:<br>" + hundred + "<br>" + fifty + "<br>进行回款吗？";
    Repayments repayments{dm};
    Repayment repayment = AllDebts();
};

} // namespace

TEST_F(RepaymentsTest, MoneyGoesToTheBillsInTheirOrder)
{
    prompts.Expect(Asked("120.00元", inPart));
    EXPECT_TRUE(Repay("120"));
    // Of the 120, the first bill takes its 100 and the second the remaining 20, so 30 of its 50
    // stay owed.
    EXPECT_EQ(Shares(), "100 0 100, 20 0 20");
    EXPECT_EQ(Bills(), "30 50 0 0 20 20, 0 100 0 0 100 100");
    EXPECT_EQ(Account(msSun), "200 120 120") << "what is charged earns its points now, and only now";
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '挂账回款'"),
              "会员：孙女士,卡号：800004进行还款。还款单号：" + repayment.number + "，回款金额：120.00元");

    prompts.Expect(Asked("10.00元", inPart)); // a second station with the list of before
    // The amounts of the first repayment no longer fit the bills. Nothing may be booked, so the
    // count below stays at 1.
    EXPECT_EQ(RefusalOf([&] { Repay("10"); }),
              "结账单[" + hundred + "]已经被其他操作员回款、反结账或删除，本次回款没有入账。请核对后重新回款！");
    EXPECT_EQ(Value("select count(*) from c_hyfk"), "1");
}

// The waiver of 30 lowers the first bill from 100 to 70, which leaves 120 to pay. Cash of 100 and
// 70 from the card make 170, so 50 go back as change.
TEST_F(RepaymentsTest, WaiverComesFirstAndChangeIsNotBooked)
{
    repayment.By(Tender::StoredValue) = {Money("70"), "卡"};
    repayment.note = "月结";
    prompts.Expect(Asked("120.00元、免单30.00元", inFull));
    EXPECT_TRUE(Repay("100", "30"));
    EXPECT_EQ(Shares(), "70 30 70, 50 0 50");
    EXPECT_EQ(Bills(), "0 50 0 0 50 50, 0 70 30 30 70 70");
    // Cash is booked as 50, that is 100 less the change, while the card pays its full 70. Her
    // balance drops from 200 to 130.
    EXPECT_EQ(Numbers("hyfk_fkzje, hyfk_xjfk, hyfk_czkfk, hyfk_mdje, hyfk_bcjf, hyfk_hyzjf, hyfk_hyknje", "c_hyfk"),
              "120 50 70 30 120 120 130");
    EXPECT_EQ(repayments.Details(repayment.number).front().Text("hyfkmx_bz"), "账单回款：回款金额 70免单金额30 ");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '消费免单'"),
              "会员：孙女士，还款单号：" + repayment.number + "，免单：30.00元，原因：店庆，授权人：admin");
    // Finds the member by the pinyin initials of 孙女士. The next query asks for another member and
    // finds nothing.
    EXPECT_EQ(repayments.QueryRepayments({anyTime.from, anyTime.to, "sns"}).size(), 1u);
    EXPECT_EQ(repayments.QueryRepayments({anyTime.from, anyTime.to, "", mrZhao}).size(), 0u);

    dm.printer.WriteFlag("one", "cutpaper", true);
    PrintRepaymentReceipt(dm, repayment);
    QStringList lines{"挂账回款单",
                      "",
                      "回款单号:" + repayment.number,
                      "回款日期:" + repayment.time,
                      rule32,
                      "挂账总额:150.00  免单金额:30.00",
                      "应收金额:120.00",
                      "实收金额:120.00",
                      "支付总额:170.00",
                      "   现金:100.00",
                      "  储值卡:70.00",
                      "找零金额:50.00",
                      rule32,
                      "会员卡号:800004",
                      "会员总积分:120.00",
                      "",
                      "备注:月结"};
    // Each line of text fills the 32 columns of the paper; empty lines stay empty.
    for (QString &line : lines)
        if (!line.isEmpty()) line = PadRight(line, 32);
    EXPECT_EQ(Printed("payment_pos"), "\x1B\x32" + Lines(lines) + "\n\n\n\n\n\x1D\x56\x01");

    // With this print type the receipt goes out as a report instead of plain lines, so the same
    // sums are looked for in the report's text. A bracket left in it would mean a field that
    // wasn't filled.
    dm.printer.WriteNumber("one", "printtype", 2);
    PrintRepaymentReceipt(dm, repayment);
    UseShippedTemplates();
    const QString paper = PrintedText(prompts.reports.at(0).data, "payment");
    EXPECT_TRUE(paper.contains("实收金额 120.00") && paper.contains("找零 50.00") && !paper.contains('['))
        << paper.toStdString();
}

TEST_F(RepaymentsTest, ACardPaysWhatItsMemberAgreesTo)
{
    dm.db.Execute("update c_hygl set m_mm = $1", StoredPassword("8a"));
    repayment.By(Tender::StoredValue).amount = Money("150");
    // No password at all and one that is wrong in its last letter are refused alike, and only
    // after the question was answered.
    for (const std::optional<QString> &typed : {std::optional<QString>(), std::optional<QString>("8b")}) {
        repayment.password = typed;
        prompts.Expect(Asked("150.00元", inFull));
        EXPECT_EQ(RefusalOf([&] { Repay("0"); }), "会员密码不正确，不能用储值卡回款！");
    }
    EXPECT_EQ(repayments.TaskOf(repayment, {Tender::StoredValue, "储值卡"}).due, Money("150")) << "it can be lowered";
    repayment.password = "8a";
    prompts.Expect(Asked("150.00元", inFull));
    EXPECT_TRUE(Repay("0"));
}

// 30 of the 100 were paid ahead.
TEST_F(RepaymentsTest, TheListCountsWhatWasPaidAhead)
{
    // Splits the bill by hand: 30 paid ahead and 70 due, all of it still owed. The list adds the
    // 30 to both due and paid, giving 100 and 30.
    dm.db.Execute("update c_bkjz set bkjz_yjje = 30, bkjz_ysje = 70, bkjz_gzje = 70 where bkjz_bh = $1", hundred);
    const Row listed = repayments.QueryChargedBills(anyTime).front();
    EXPECT_EQ(listed.Amount("ysje").Text() + ' ' + listed.Amount("ssje").Text() + ' ' + listed.Amount("qkje").Text(),
              "100.00 30.00 70.00");
}

TEST_F(RepaymentsTest, OnlyAWaiverOfAllNeedsNoMoney)
{
    // With 149 waived, 1 is still owed, and without money this is refused before any question. A
    // waiver of 150 leaves nothing to pay and goes through; it earns no points.
    EXPECT_EQ(RefusalOf([&] { Repay("0", "149"); }), "请填写回款金额后，再进行结账操作！");
    prompts.Expect(Asked("0.00元、免单150.00元", inFull), Answer::Cancel);
    EXPECT_FALSE(Repay("0", "150"));
    prompts.Expect(Asked("0.00元、免单150.00元", inFull));
    EXPECT_TRUE(Repay("0", "150"));
    EXPECT_EQ(Shares(), "0 100 0, 0 50 0");
}

TEST_F(RepaymentsTest, PayingIsNoVisit)
{
    // Under this setting the last number of the account stays 0, whereas in the first test it rose
    // to 120 with the money paid.
    dm.db.Execute("update c_hyjffa set hyjffa_jffs = 2");
    prompts.Expect(Asked("150.00元", inFull));
    Repay("150");
    EXPECT_EQ(Account(msSun), "200 150 0");
}

// Changes balance, state and name of a tender after the repayment was prepared. Each attempt has
// to fail on what the database says now, and at the end both bills still owe all.
TEST_F(RepaymentsTest, WhatChangedMeanwhileUndoesAll)
{
    repayment.By(Tender::StoredValue).amount = Money("150");
    // One less than the 150 that the card is to pay.
    dm.db.Execute("update c_hygl set m_knje = 149");
    prompts.Expect(Asked("150.00元", inFull));
    EXPECT_EQ(RefusalOf([&] { Repay("0"); }), "支付金额不能大于会员储值卡可用余额：[149]元！");
    dm.db.Execute("update c_hygl set m_knje = 200, m_zt = 3"); // lost
    EXPECT_THROW(StoreRepayment(dm, repayment), Error);
    repayment.ways = {{Tender::BankCard, "刷卡"}}; // it has another name now
    repayment.By(Tender::StoredValue).amount = {};
    repayment.By(Tender::BankCard).amount = Money("150");
    EXPECT_THROW(StoreRepayment(dm, repayment), Error);
    EXPECT_EQ(Bills(), "50 50 0 0 0 0, 100 100 0 0 0 0");
}

TEST_F(RepaymentsTest, NeedsBillsOfOneMemberAndTheRights)
{
    EXPECT_EQ(RefusalOf([&] { repayments.Begin({}); }), "请先选择要进行回款的结账单，再进行回款操作！");
    Settle("A3", "10", mrZhao);
    EXPECT_EQ(RefusalOf([&] { repayments.Begin(repayments.QueryChargedBills(anyTime)); }),
              "每次回款只能对同一位会员的账单进行。<br>您选择了多位会员的账单！");

    // From here on the bills are of one member only, so the refusals can come from nothing but the
    // missing rights.
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsCyqt.clear();
    EXPECT_EQ(RefusalOf([&] {
                  repayments.Begin(repayments.QueryChargedBills({anyTime.from, anyTime.to, "", mrZhao}));
              }),
              "当前操作员不具备[挂账回款]的操作权限！");
    EXPECT_EQ(RefusalOf([&] { repayments.WaiverTaskOf(repayment); }), "当前操作员不具备[免单]的操作权限！");
}
