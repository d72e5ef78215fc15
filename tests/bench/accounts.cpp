/*
 * Measures how long the lists of bills and debts, the shift handover and the bill preview take to
 * open, and how long it takes to reverse, delete and repay. Settle prepares paid bills of members,
 * and the savings test then uses them up, one for each run.
 */
#include "rules/accounts/repayment_record.h"
#include "rules/accounts/repayments.h"
#include "rules/receipts/bill_template.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfchange_duty.h"
#include "screens/front/accounts/tfpayment_manage.h"
#include "tests/bench/desk.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/report_paper.h"

class Accounts : public FrontDeskTest {
protected:
    // Of members, with their points and the goods that the dishes used. Gives their numbers.
    QStringList Settle(size_t bills)
    {
        QStringList numbers;
        for (const TableChoice &table : TakenTables(dm.db)) {
            if (size_t(numbers.size()) == bills) break;
            Settlement settlement = *SettlementLoader(dm).Load(table.bill);
            // Each bill gets a member of its own, by a number padded to ten digits: the first
            // 0000001001, the third 0000001003.
            settlement.SelectMember(
                SettlementLoader(dm).Member(QString("%1").arg(1001 + numbers.size(), 10, 10, QChar('0'))));
            settlement.Pay(Tender::StoredValue, {settlement.Sums().due, ""});
            SettlementCommit(dm).Commit(settlement);
            numbers << settlement.number;
        }
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 0 where ctxx_ctzt <> 1"); // cleaned
        return numbers;
    }
};

TEST_F(Accounts, Lists)
{
    MeasureForm<TFbillmanage>("bills of a day among 100,000", Limit::Screen, dm);
    MeasureForm<tfpayment_manage>("debts of a day", Limit::Screen, dm);
    MeasureOpening("shift handover", Limit::Screen, [&] { tfchange_duty(dm, {}).exec(); });

    UseShippedTemplates();
    const QString number = Value("select max(bkjz_bh) from c_bkjz");
    MeasureOpening("preview of a bill", 250, [&] { ViewSettledBill(dm, number); });
}

TEST_F(Accounts, Savings)
{
    QStringList numbers = Settle(40);
    const QString settlements = "select count(*) from c_bkjz";
    // Counted after Settle, so the 40 new bills are included and the check below can expect
    // exactly 40 fewer.
    const int before = Value(settlements).toInt();
    TFbillmanage bills(dm);
    bills.show();
    // Each run takes the next number off the list, across both measurements. Together they must
    // not run more often than there are bills, since takeFirst needs a list that isn't empty.
    const Runs onTheNext{.before = [&] { ClickCell(bills.Page().GetGrid(), numbers.takeFirst()); }};
    ConfirmEveryBox();
    Measure(
        "reversing a member's settlement", Limit::Saving, [&] { Click(bills, "反结账"); }, onTheNext);
    Measure(
        "deleting one", Limit::Saving, [&] { Click(bills, "删除账单"); }, onTheNext);
    EXPECT_EQ(Value(settlements).toInt(), before - 40);

    const DateRange today = DateRange::Of(Period::Today);
    const QString firm = "0000000004";
    Repayment repayment;
    const auto payMost = [&] {
        // Storing a repayment changes the debts, so before every run the firm's bills of today are
        // set back to 100.
        dm.db.Execute("update c_bkjz set bkjz_gzje = 100 where bkjz_hybh = $1 and bkjz_jzrq >= $2", firm,
                      today.FirstMinute());
        const Repayments repayments(dm);
        repayment = repayments.Begin(repayments.QueryChargedBills({today.FirstMinute(), today.LastMinute(), "", firm}));
        // Leaves 60 unpaid. Of 20 bills at 100, which make 2000, 1940 is paid: 19 in full and 40
        // of the last.
        repayment.By(Tender::Cash).amount = repayment.Owed() - Money::Whole(60);
    };
    Measure("repaying 20 debts, the last in part (rule)", Limit::Saving, [&] { StoreRepayment(dm, repayment); },
            {.before = payMost});
    // Checks the last run only, as payMost begins a new repayment each time.
    EXPECT_EQ(Value("select count(*) from c_hyfkmx where hyfkmx_bh = $1", repayment.number), "20");
}
