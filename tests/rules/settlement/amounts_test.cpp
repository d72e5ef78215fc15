/*
 * Checks three money rules without a database: what is dropped from an amount due, what service
 * costs, and why a payment, charge or waiver is refused. Each test walks through a table of cases
 * and compares the result with the expected amount or message.
 */
#include "rules/settlement/payment.h"
#include "rules/settlement/round_off.h"
#include "rules/settlement/service_fee.h"

#include <gtest/gtest.h>

TEST(RoundOff, FollowsTheSetting)
{
    const RoundOffSetting none, whole{.autoround = true}, tens{.moneyround = true},
        hundreds{.moneyround = true, .moneyroundtype = 1};
    // dropped is subtracted from due, so a negative one raises what is paid: 12.50 - (-0.50) = 13.
    struct Case {
        const char *due;
        RoundOffSetting setting;
        const char *dropped;
    };
    // Without a setting only fractions of a fen go: 12.4999 becomes 12.49. Tens turn 128.60 into
    // 120, hundreds 1288 into 1200. A negative due of up to half a yuan can come from rounding up
    // and is cleared. Beyond that only the part below a fen goes, so -0.5001 leaves -0.50.
    for (const Case &c : {
             Case{"12.4999", none, "0.0099"},
             Case{"80.145", none, "0.005"}, // no card pays half a fen
             Case{"12.50", whole, "-0.50"},
             Case{"12.4999", whole, "0.4999"},
             Case{"99.50", whole, "-0.50"},
             Case{"-0.50", whole, "-0.50"}, // 99.50 rounded up to 100, then waived whole
             Case{"-0.5001", whole, "-0.0001"},
             Case{"-50", whole, "0"}, // a deposit is paid back whole
             Case{"128.60", tens, "8.60"},
             Case{"1288", hundreds, "88"},
             Case{"-28.60", tens, "0"},
         })
        EXPECT_EQ(RoundOff(Money(c.due), c.setting), Money(c.dropped)) << c.due;
}

TEST(ServiceFee, IsChargedByItsKindUpToItsCap)
{
    struct Case {
        const char *kind, *amount, *cap;
        bool disabled;
        const char *fee;
    };
    // A cap of 0 means no cap, since 80 is charged in full under it. A kind that isn't known costs
    // nothing, and a disabled fee is 0 whatever its amount.
    for (const Case &c : {
             // a table worth 800.0005, with 4 guests, who came 2 hours ago
             Case{"按固定金额", "30", "0", false, "30"},
             Case{"按房台数量", "30", "0", false, "30"},
             Case{"按宾客人数", "5.5", "0", false, "22"},
             Case{"按消费小时", "20", "0", false, "40"},
             Case{"按消费金额", "0.1", "0", false, "80"}, // 80.00005: halves to even
             Case{"按消费金额", "0.1", "50", false, "50"},
             Case{"按消费金额", "0.1", "80", false, "80"},
             Case{"按消费金额", "0.1", "0", true, "0"},
             Case{"按心情", "30", "0", false, "0"},
         })
        EXPECT_EQ((ServiceFee{c.kind, Money(c.amount), Money(c.cap), c.disabled}.For(Money("800.0005"), 4, 2)),
                  Money(c.fee))
            << c.kind;
}

TEST(Payment, StaysWithinWhatIsAllowed)
{
    struct Case {
        QString why, expected;
    };
    const Money due("100"), card("60.5");
    // An empty text means allowed, and the exact limit still is. Where two limits are broken, the
    // one of the bill is named first: 100.0001 exceeds both the 100 due and the 60.5 on the card.
    for (const Case &c : {
             Case{WhyNotPay(Tender::BankCard, due, due, {}), ""},
             Case{WhyNotPay(Tender::BankCard, Money("100.0001"), due, {}), "支付金额不能大于还应收取的金额：[100]元！"},
             Case{WhyNotPay(Tender::StoredValue, Money("100.0001"), due, card),
                  "支付金额不能大于还应收取的金额：[100]元！"},
             Case{WhyNotPay(Tender::StoredValue, Money("60.51"), due, card),
                  "支付金额不能大于会员储值卡可用余额：[60.5]元！"},
             Case{WhyNotPay(Tender::StoredValue, card, due, card), ""},
             Case{WhyNotPay(Tender::StoredValue, Money("-1"), due, card), "支付金额不能为负数！"},
             Case{WhyNotCharge(due, due), ""},
             Case{WhyNotCharge(Money("100.01"), due), "挂账金额不能大于还应收取的金额：[100]元！"},
             Case{WhyNotCharge(Money("-1"), due), "挂账金额不能为负数！"},
             Case{WhyNotWaive(Money{}, due, card), ""},
             Case{WhyNotWaive(Money("-1"), due, card), "免单金额不能为负数！"},
             Case{WhyNotWaive(Money("101"), due, card), "免单金额不能大于本单最多可免金额[100]元！"},
             Case{WhyNotWaive(Money("61"), due, card), "免单金额不能大于操作员的可免单上限金额[60.5]！"},
         })
        EXPECT_EQ(c.why, c.expected);
}
