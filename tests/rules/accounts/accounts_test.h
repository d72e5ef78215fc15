#pragma once

#include "rules/accounts/repayments.h"
#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/questions.h"

inline const QString mrZhao = "0000000003", msSun = "0000000004"; // members without a discount; a point for each yuan
inline const BillFilter anyTime{"2000-01-01 00:00", "2999-12-31 23:59"};

// Bills that have been settled.
class AccountsTest : public ReceiptTest {
protected:
    // One dish at this price, charged to the member's account or else paid in cash. Returns the settlement's number.
    QString Settle(const QString &table, const char *price, const QString &chargedTo = {})
    {
        const QString bill = "KD" + QString::number(++bills_);
        Seat(bill, table);
        Order(bill, "红烧肉", "1", price);
        dm.db.Execute("delete from c_cdmx"); // with the member prices
        Settlement settlement = Load(bill);
        if (!chargedTo.isEmpty()) {
            settlement.SelectMember(SettlementLoader(dm).Member(chargedTo));
            settlement.Charge({settlement.Sums().remaining, ""});
        }
        settlement.Pay(Tender::Cash, {settlement.Sums().remaining, ""});
        EXPECT_EQ(Commit(settlement), "");
        return settlement.number;
    }

    Repayment AllDebts() { return Repayments(dm).Begin(Repayments(dm).QueryChargedBills(anyTime)); }
    void ExpectReversal(const QString &number, Answer answer = Answer::Yes)
    {
        prompts.Expect(ReversalQuestion(dm.db, number), answer);
    }

    // The columns of all rows in shortest form: "100 0, 20 30".
    std::string Numbers(const QString &columns, const QString &rows)
    {
        const QString scaled = "trim_scale(" + columns.split(", ").join("), trim_scale(") + ")";
        return Value("select string_agg(concat_ws(' ', " + scaled + "), ', ' order by id) from " + rows).toStdString();
    }
    std::string Account(const QString &member)
    {
        return Numbers("m_knje, m_xfje, m_jf", "c_hygl where m_bh = '" + member + "'");
    }

private:
    int bills_ = 0;
};
