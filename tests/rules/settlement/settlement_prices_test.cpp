/*
 * Checks the arithmetic of a bill without a database: plans, member prices, typed discounts,
 * cards, charges, waivers, payments and points. Line() and Rule() build the input, Prices wraps it
 * in a real Settlement, and most tests run a table of cases whose expected amounts were worked out
 * by hand. A test changes the settlement through its calls and then reads Lines() and Sums(), so
 * the order of the calls is part of what is tested. Typed discounts go round a loop: an
 * AnyDiscount is built from the settlement's lines, edited, accepted and handed back with Take().
 */
#include "rules/settlement/any_discount.h"
#include "rules/settlement/settlement.h"

#include <gtest/gtest.h>

namespace {

// The categories are cut from the dish code: 1101 belongs to category 11 and big category 1. Tests
// can therefore aim a rule at a line just by choosing its code. Kind 2 is a gift and 1 a return,
// whose quantity the caller passes as a negative number.
SettlementLine Line(const char *dish, const char *quantity, const char *price, int kind = 0)
{
    SettlementLine line{.bill = "1",
                        .dish = dish,
                        .category = QString(dish).left(2),
                        .bigCategory = QString(dish).left(1),
                        .quantity = Quantity(quantity)};
    // A return has nothing left that could be returned or covered by a card, so it starts with
    // zero here, not with its negative quantity.
    line.remaining = kind == 1 ? Quantity{} : line.quantity;
    line.kind = LineKind(kind);
    line.price = Money(price);
    // Works out the amount from price and quantity. It has to come last, after kind and price are
    // set, because Prices adds up these amounts for the consumption of the bill.
    line.Reprice(Rate::Whole(1));
    return line;
}

// Kind 0 compares the item with the big category, 1 with the category and 2 with the dish, as "1",
// "11" and "1102" do in the cases below. Conditions such as a minimum consumption are set by the
// test afterwards.
DiscountRule Rule(int kind, const char *item, const char *rate)
{
    return {.kind = kind, .item = {item}, .rate = Rate(rate)};
}

// One bill with these lines. Plans are called like their codes.
class Prices {
public:
    // The settlement gets a function instead of the setting itself, so a test may still change
    // roundOff after construction and the next calculation sees it. The function holds the address
    // of this object, so a copy of Prices would go on reading the setting of the first one.
    explicit Prices(std::vector<SettlementLine> lines, std::vector<DiscountPlan> plans = {}, const char *deposit = "0")
        : settlement(Bills(lines, deposit), Numbered(lines), plans, [this] { return roundOff; })
    {
    }
    QString Amounts() const
    {
        QStringList amounts;
        for (const SettlementLine &line : settlement.Lines()) amounts << line.amount.Shortest();
        return amounts.join(' ');
    }
    QString Due() const { return settlement.Sums().due.Shortest(); }

    // Must stay declared before settlement: members are built in this order, and the settlement
    // may ask for the rounding while it is being constructed.
    RoundOffSetting roundOff;
    Settlement settlement;

private:
    static std::vector<SettlementBill> Bills(const std::vector<SettlementLine> &lines, const char *deposit)
    {
        // The number is the one that Line() writes into every line, which ties the lines to this
        // bill. The consumption is the sum before any plan, with gifts adding 0 and returns
        // subtracting.
        SettlementBill bill{.number = "1", .prepaid = Money(deposit)};
        for (const SettlementLine &line : lines) bill.consumption += line.amount;
        return {bill};
    }
    static std::vector<SettlementLine> Numbered(std::vector<SettlementLine> lines)
    {
        // Positions count from 1. The lines were taken by value, so the test's own copies stay
        // unnumbered and can be used again for another case.
        for (size_t i = 0; i < lines.size(); ++i) lines[i].position = int(i) + 1;
        return lines;
    }
};

SettlementMember Member(const QString &code, const QString &plan = {})
{
    return {.number = code, .card = "8" + code, .discountPlan = plan};
}

// Comes ticked, as if the cashier had already chosen it. An unlimited card has no count to deduct,
// so taken stays zero there.
CardItem Card(const char *dish, const char *count) // "": unlimited
{
    return {.card = {.dish = dish, .isUnlimited = !*count},
            .taken = *count ? Quantity(count) : Quantity{},
            .isTicked = true};
}

} // namespace

TEST(DiscountPlan, DishGoesBeforeCategoryAndWholeBill)
{
    // All three are still the same rule here, half price for big category 1. The copies are made
    // before any condition is set, so each gets only its own below.
    DiscountRule from500 = Rule(0, "1", "0.5"), withBeer = Rule(0, "1", "0.5"), withFish = withBeer;
    from500.needsConsumption = true, from500.consumption = Money("500");
    withBeer.needsDish = true, withBeer.dish = {"2101"};
    withFish.needsDish = true, withFish.dish = {"1999"};

    struct Case {
        const char *rate;
        std::vector<DiscountRule> rules;
        const char *amounts; // of 1101, 1102, 1201 and 2101 at 100 each, and a gift
    };
    // In the third case 1101 finds its category (0.7), 1102 its dish (1), 1201 its big category
    // (0.8) and 2101 only the plan's own rate (0.9). A more exact rule wins even if it is dearer.
    // The rate 1.2 raises no price. The bill comes to 400, so the rule that needs 500 stays out,
    // and the gift remains 0 throughout.
    for (const Case &c : {
             Case{"0.9", {}, "90 90 90 90 0"},
             Case{"0.9", {Rule(0, "2", "0.8")}, "90 90 90 80 0"},
             Case{"0.9", {Rule(0, "1", "0.8"), Rule(1, "11", "0.7"), Rule(2, "1102", "1")}, "70 100 80 90 0"},
             Case{"0.9", {Rule(1, "11", "0.7"), Rule(1, "11", "0.6")}, "60 60 90 90 0"}, // the later one
             Case{"1.2", {Rule(2, "1102", "0.5")}, "100 50 100 100 0"},
             Case{"1", {from500}, "100 100 100 100 0"},
             Case{"1", {withBeer}, "50 50 50 100 0"},
             Case{"1", {withFish}, "100 100 100 100 0"},
         }) {
        Prices prices({Line("1101", "1", "100"), Line("1102", "1", "100"), Line("1201", "1", "100"),
                       Line("2101", "1", "100"), Line("1101", "1", "100", 2)},
                      {{"P", "P", Rate(c.rate), c.rules}});
        // The plan is called P: codes are found regardless of upper and lower case.
        prices.settlement.ApplyDiscountPlan("p");
        EXPECT_EQ(prices.Amounts(), c.amounts);
        EXPECT_EQ(prices.settlement.PlanNames(), "P");
    }
}

// Goes through three states of one bill: a discount typed by hand, a first member with plan, card,
// stored value and charge, then a second member. What was typed has to survive the change, while
// everything that belonged to the first member has to go.
TEST(Settlement, TheNextMemberTakesNothingFromTheLastOne)
{
    SettlementLine beer = Line("2101", "2", "10"), fish = Line("1101", "1", "100"), soup = Line("1201", "1", "50");
    fish.memberPrice = Money("80");
    Prices prices({beer, fish, soup},
                  {{"GOLD", "金卡", Rate("0.5"), {}}, {"RED", "红卡", Rate("2"), {Rule(0, "2", "0.8")}}});
    Settlement &settlement = prices.settlement;

    // The empty lowest rate means that this operator has no lower limit. Only the soup is ticked,
    // so only its 50 becomes 45.
    AnyDiscount discount(settlement.Lines(), {});
    discount.lines[2].isTicked = true;
    EXPECT_EQ(discount.SetRate(Rate("0.9")), "");
    EXPECT_FALSE(discount.Accept());
    settlement.Take(discount);
    EXPECT_EQ(prices.Amounts(), "20 100 45");

    settlement.SelectMember(Member("1", "GOLD"), {Card("2101", "1")});
    settlement.Pay(Tender::StoredValue, {Money("10"), "卡"});
    settlement.Charge({Money("20"), "挂"});
    // The beer costs 2 × 10 × 0.5, the fish takes half of its member price 80, and the soup is
    // half of 50. The plan replaces the typed 0.9 and is not multiplied with it, which would give
    // 22.5.
    EXPECT_EQ(prices.Amounts() + " | " + settlement.PlanNames() + " " + settlement.MemberRate().Shortest(),
              "10 40 25 | 金卡 0.5");
    // 75 for the lines, less 5 for the one beer on the card and 20 charged. The 10 of stored value
    // are not taken off, because payments count against what remains and not against what is due.
    EXPECT_EQ(prices.Due(), "50");

    settlement.SelectMember(Member("1", "GOLD"));
    EXPECT_EQ(settlement.Charged().note + settlement.Paid(Tender::StoredValue).note, "挂卡") << "he is still the same";

    settlement.SelectMember(Member("2", "RED"));
    // The beer follows its rule at 0.8 and the fish costs its member price. The plan's rate of 2
    // makes nothing dearer, so the soup falls back to the typed 45.
    EXPECT_EQ(prices.Amounts() + " | " + settlement.PlanNames(), "16 80 45 | 红卡");
    EXPECT_EQ(settlement.Charged().note + settlement.Paid(Tender::StoredValue).note, "");
    EXPECT_EQ(prices.Due(), "141");
}

TEST(Settlement, CardsCoverWhatWasEaten)
{
    struct Case {
        std::vector<SettlementLine> lines;
        std::vector<CardItem> cards;
        const char *covered; // counts and worth of each line
        const char *due;
    };
    const SettlementLine two = Line("1101", "2", "28"), three = Line("1101", "3", "28"),
                         half = Line("1101", "0.5", "28"), gift = Line("1101", "1", "28", 2);
    SettlementLine oneLeft = two;
    // Two were ordered and one was taken back. A card may cover only what remains, or it would pay
    // for a portion that nobody ate.
    oneLeft.remaining = Quantity("1");
    SettlementLine odd = Line("1101", "10", "10.7718"); // 9.479184 each: ten of them are a fraction more than the line
    odd.ownRate = Rate("0.88");
    odd.Reprice(odd.ownRate);
    CardItem minutes = Card("1101", "3");
    minutes.card.isTime = true;
    // Cards fill the lines in order: three taken from two lines of two give 2 and 1, and 112 - 84
    // leaves 28. An unlimited card covers at most one portion and deducts no count, so three
    // portions still cost 56 and half a portion is covered with 14. Gifts and other dishes are
    // passed over. A time card covers its whole line, whatever the number of minutes.
    for (const Case &c : {
             Case{{two, two}, {Card("1101", "3")}, "2 56, 1 28", "28"},
             Case{{three}, {Card("1101", "")}, "0 28", "56"},
             Case{{half}, {Card("1101", "")}, "0 14", "0"},
             Case{{gift, two}, {Card("1101", "2")}, "0 0, 2 56", "0"},
             Case{{oneLeft, Line("1101", "-1", "28", 1)}, {Card("1101", "1")}, "1 28, 0 0", "0"},
             Case{{Line("1102", "1", "28"), two}, {Card("1101", "1")}, "0 0, 1 28", "56"},
             Case{{odd}, {Card("1101", "10")}, "10 94.7918", "0"},
             Case{{two, two}, {Card("1101", "1"), minutes}, "1 28, 2 56", "28"}, // each card pays for lines of its own
             Case{{two, two}, {Card("1101", "1"), Card("1101", "")}, "1 28, 0 28", "56"},
         }) {
        Prices prices(c.lines);
        prices.settlement.SelectMember(Member("1"), c.cards);
        QStringList covered;
        for (const SettlementLine &line : prices.settlement.Lines())
            covered << line.coveredQuantity.Shortest() + " " + line.coveredAmount.Shortest();
        EXPECT_EQ(covered.join(", "), c.covered);
        EXPECT_EQ(prices.Due(), c.due) << c.covered;
        // If a card covered even a fraction more than the line costs, the amount due would fall
        // below zero and come out as change.
        EXPECT_TRUE(prices.settlement.Sums().change == Money{});
    }
}

// Otherwise money would be handed out that never came in.
TEST(Settlement, ADiscountThatComesLaterTakesFromChargeAndWaiver)
{
    struct Case {
        const char *price, *deposit;
        bool autoround;
        const char *charged, *waived, *rate;
        const char *after; // charged, waived, due, change
    };
    // The charge shrinks first and the waiver only when the charge is used up. With 60 charged and
    // 40 waived, a price of 90 takes 10 from the charge, while a price of 30 removes the whole
    // charge and 10 of the waiver. In the third case 60 of 90 are settled and 30 stay due, so
    // nothing is cut. A deposit beyond the price gives a negative due and the same sum as change:
    // 90 - 120 is -30.
    for (const Case &c : {
             Case{"100", "0", false, "60", "40", "0.9", "50 40 0 0"},
             Case{"100", "0", false, "60", "40", "0.3", "0 30 0 0"},
             Case{"100", "0", false, "20", "40", "0.9", "20 40 30 0"},
             Case{"99.99", "0", false, "99.99", "0", "0.333", "33.29 0 0 0"}, // in whole fen, as it will be repaid
             Case{"99.5", "0", true, "100", "0", "1", "100 0 0 0"},           // it was rounded up
             Case{"99.5", "0", true, "0", "100", "0.5", "0 49.75 0 0"},
             Case{"100", "120", false, "0", "0", "0.9", "0 0 -30 30"}, // a deposit is paid back
             Case{"100", "50", false, "0", "50", "0.4", "0 0 -10 10"},
         }) {
        Prices prices({Line("1101", "1", c.price)}, {{"P", "P", Rate(c.rate), {}}}, c.deposit);
        // Has to be set before the first call below, as each of them may calculate with rounding.
        prices.roundOff.autoround = c.autoround;
        Settlement &settlement = prices.settlement;
        // Charge and waiver are entered at the full price and the plan comes last. In the opposite
        // order they would never exceed the bill, and nothing would be left to test.
        settlement.Charge({Money(c.charged), ""});
        settlement.Waive({Money(c.waived), ""}, "");
        settlement.ApplyDiscountPlan("P");
        const SettlementSums &sums = settlement.Sums();
        EXPECT_EQ(
            (QStringList{sums.charged.Shortest(), sums.waived.Shortest(), sums.due.Shortest(), sums.change.Shortest()}
                 .join(' ')),
            c.after);
    }
}

TEST(Settlement, StoredValueAndVouchersNeverComeOutAsCash)
{
    struct Case {
        const char *stored, *voucher, *bank, *cash, *deposit;
        const char *after; // stored value, voucher and change, once the bill of 100 costs half
    };
    // The bill falls from 100 to 50, so every case has 50 too much. Stored value is cut first,
    // then vouchers: 30 and 70 become 0 and 50. The bank card's 40 stays, which leaves room for 10
    // of stored value. When 60 came in as cash, the 50 can be given back from it and the stored 40
    // need not be touched.
    for (const Case &c : {
             Case{"100", "0", "0", "0", "0", "50 0 0"}, Case{"0", "100", "0", "0", "0", "0 50 0"},
             Case{"30", "70", "0", "0", "0", "0 50 0"}, Case{"60", "0", "40", "0", "0", "10 0 0"},
             Case{"40", "0", "0", "60", "0", "40 0 50"}, // cash comes back as cash
             Case{"20", "0", "0", "0", "80", "0 0 30"},  // and so does a deposit
         }) {
        Prices prices({Line("1101", "1", "100")}, {{"P", "P", Rate("0.5"), {}}}, c.deposit);
        Settlement &settlement = prices.settlement;
        settlement.Pay(Tender::StoredValue, {Money(c.stored), ""});
        settlement.Pay(Tender::Voucher, {Money(c.voucher), ""});
        settlement.Pay(Tender::BankCard, {Money(c.bank), ""});
        settlement.Pay(Tender::Cash, {Money(c.cash), ""});
        settlement.ApplyDiscountPlan("P");
        const QStringList after = {settlement.Paid(Tender::StoredValue).amount.Shortest(),
                                   settlement.Paid(Tender::Voucher).amount.Shortest(),
                                   settlement.Sums().change.Shortest()};
        EXPECT_EQ(after.join(' '), c.after);
    }
}

TEST(Settlement, PointsLeaveOutWhatThePlanExcludes)
{
    Prices prices({Line("1101", "1", "250"), Line("1201", "1", "400"), Line("1301", "1", "300")},
                  {{"P", "P", Rate("0.5"), {}}});
    SettlementMember member = Member("1", "P");
    // Three points for each full 100, without category 12 and dish 1301. Only the 250 is left: two
    // full hundreds give 6 points. Counted by amount it is 125 after the plan, one full hundred,
    // which gives 3.
    member.pointsPlan = {PointsPlan::ByPrice, Money("100"), Quantity("3"), {"12"}, {"1301"}};
    prices.settlement.SelectMember(member);
    EXPECT_EQ(prices.settlement.Sums().points, Quantity("6")); // 250
    member.pointsPlan.way = PointsPlan::ByAmount;
    prices.settlement.SelectMember(member);
    EXPECT_EQ(prices.settlement.Sums().points, Quantity("3")); // 125
}

// What is charged earns them once it is repaid.
TEST(Settlement, PointsAreForWhatIsPaid)
{
    struct Case {
        const char *charged, *waived, *byAmount, *byVisit;
    };
    // Of the 300, a charge of 100 leaves two full hundreds and a waiver of 200 leaves one. Points
    // for a visit do not depend on the amount and are kept even if everything is charged, but a
    // bill that is waived completely earns none.
    for (const Case &c : {Case{"0", "0", "3", "5"}, Case{"100", "0", "2", "5"}, Case{"0", "200", "1", "5"},
                          Case{"0", "300", "0", "0"}, Case{"300", "0", "0", "5"}}) {
        for (const auto &[plan, points] :
             {std::pair{PointsPlan{PointsPlan::ByAmount, Money("100"), Quantity("1")}, c.byAmount},
              {PointsPlan{PointsPlan::ByVisit, {}, Quantity("5")}, c.byVisit}}) {
            Prices prices({Line("1101", "1", "300")});
            SettlementMember member = Member("1");
            member.pointsPlan = plan;
            prices.settlement.SelectMember(member);
            prices.settlement.Charge({Money(c.charged), ""});
            prices.settlement.Waive({Money(c.waived), ""}, "");
            EXPECT_EQ(prices.settlement.Sums().points, Quantity(points)) << c.charged << " " << c.waived;
        }
    }
}

TEST(Settlement, SixWaysToPay)
{
    Prices prices({Line("1101", "1", "186.40")});
    Settlement &settlement = prices.settlement;
    settlement.Pay(Tender::BankCard, {Money("86.4"), "尾号1234"});
    EXPECT_EQ(settlement.Sums().remaining, Money("100"));
    EXPECT_FALSE(settlement.IsPaid());
    // One fen short of the remaining 100 is still not paid.
    settlement.Pay(Tender::Cash, {Money("99.99"), ""});
    EXPECT_FALSE(settlement.IsPaid());
    // Paying again in the same way replaces the earlier amount. 86.4 + 113.6 is 200 for a bill of
    // 186.4, hence 13.6 change; the 99.99 from before no longer counts.
    settlement.Pay(Tender::Cash, {Money("113.6"), ""});
    EXPECT_TRUE(settlement.IsPaid());
    EXPECT_EQ(settlement.Sums().change, Money("13.6"));

    settlement.Pay(Tender::Other2, {Money("1"), "代付"});
    // The details follow the order of this list and not the order of payment, so the bank card
    // comes last although it was used first. Cash is left out, and the vouchers handed to the
    // guest are added at the end.
    settlement.ways = {{Tender::Cash, "现金"}, {Tender::Other2, "微信"}, {Tender::BankCard, "银行卡"}};
    settlement.vouchersHanded = Payment{Money("20"), "两张"};
    QStringList details;
    for (const PaymentDetail &one : settlement.PaymentDetails())
        details << one.item + one.kind + one.amount.Text() + one.remark;
    EXPECT_EQ(details.join(' '), "微信支付1.00代付 银行卡支付86.40尾号1234 发放赠券赠券20.00两张");
}

TEST(AnyDiscount, RefusesWhatTheOperatorMayNotGive)
{
    const std::vector<SettlementLine> lines{Line("1101", "2", "20"), Line("1102", "1", "30"),
                                            Line("1103", "1", "10", 2)};
    AnyDiscount discount(lines, Rate("0.8"));
    // Nothing is ticked yet, and without a ticked line both calls refuse whatever the value.
    EXPECT_EQ(discount.SetRate(Rate("0.9")), "请选择要进行打折的菜品！");
    EXPECT_EQ(discount.SetPrice(Money("9")), "请选择要修改单价的菜品！");
    discount.TickAll(true);
    discount.lines[1].isTicked = false;
    EXPECT_EQ(discount.SetRate(Rate("1.01")), "折扣比例设置不正确：只能是0~1之间的数字。<br>九折请输入0.9。");
    EXPECT_EQ(discount.SetRate(Rate("0.79")), "折扣比例不能低于当前操作员的任意折上限[0.8]！");
    EXPECT_EQ(discount.SetPrice(Money("-1")), "单价设置不正确：只能是大于0的数字。请检查！");
    // 0.8 lies exactly on the limit and is allowed. The later price starts afresh and sets the
    // final price: 25 × 0.8 is 20, and two portions make 40. The gift is ticked too but keeps its
    // 0.
    EXPECT_EQ(discount.SetRate(Rate("0.8")) + discount.SetPrice(Money("25")), "");
    EXPECT_EQ(discount.lines[0].finalPrice, Money("20"));
    EXPECT_EQ(discount.lines[0].amount, Money("40"));
    EXPECT_EQ(discount.lines[2].amount, Money{});

    struct Case { // typed into the grid
        const char *price, *rate, *fault;
    };
    for (const Case &c : {
             Case{"30", "1.2", "1项目[]的折扣比例设置不正确：只能是0~1之间的数字。<br>九折请输入0.9。"},
             Case{"30", "0.5", "1折扣比例不能低于当前操作员的任意折上限[0.8]！"},
             Case{"-3", "1", "1单价设置不正确：只能是大于0的数字。请检查！"},
             Case{"50", "0.9", ""},
         }) {
        // Writes into the line directly, past the checks of SetPrice and SetRate, so Accept() is
        // the only one left to find the mistake. It reports the index of the line, here 1. The
        // brackets in the first message are empty because Line() gives the dish no name.
        discount.lines[1].price = Money(c.price), discount.lines[1].rate = Rate(c.rate);
        const auto fault = discount.Accept();
        EXPECT_EQ(fault ? QString::number(fault->line) + fault->text : "", c.fault);
    }
    EXPECT_EQ(discount.lines[1].amount, Money("45"));

    // Half price is below the limit of 0.8, but it did not come from the operator. Accept() must
    // let it pass, or a bill with a generous plan could not be edited at all.
    std::vector<SettlementLine> cheap{lines[0]}; // by a plan
    cheap[0].Reprice(Rate("0.5"));
    EXPECT_FALSE(AnyDiscount(cheap, Rate("0.8")).Accept());
}

// The limit is measured against the first price of 100, so 80 is the lowest in every round.
// Measured against the current price, 64 would pass after 80, and an operator could go down as far
// as he liked in steps.
TEST(AnyDiscount, CountsFromTheFirstPriceHoweverOftenItIsLowered)
{
    const QString tooCheap = "折扣比例不能低于当前操作员的任意折上限[0.8]！";
    Prices prices({Line("1101", "1", "100")});
    for (const auto &[price, refusal] :
         {std::pair{"80", QString()}, {"64", tooCheap}, {"90", QString()}, {"79", tooCheap}}) {
        AnyDiscount discount(prices.settlement.Lines(), Rate("0.8"));
        discount.TickAll(true);
        EXPECT_EQ(discount.SetPrice(Money(price)), refusal) << price;
        // A refused price never reached the lines, so accepting and taking the discount leaves the
        // bill as it was. After 79 is refused the 90 from the round before still stands.
        EXPECT_FALSE(discount.Accept());
        prices.settlement.Take(discount);
    }
    EXPECT_EQ(prices.Due(), "90");
}

// Whatever comes first: the house's plans and cards may go lower than an operator, but not he with their help.
TEST(Settlement, AnOperatorsLimitHoldsTogetherWithPlansAndCards)
{
    struct Case {
        const char *price, *rate; // typed for a dish of 100
        const char *plan, *card;  // rate of the plan, price for members; "": none
        const char *typedFirst, *typedLast;
    };
    // In the second case 80 and the plan would make 72. Typed first, the price is held at the
    // operator's 80; typed last, it is refused and the plan's 90 stays. A plan or member price
    // that is lower by itself, such as 50 or 60, is not held back.
    for (const Case &c : {
             Case{"90", "1", "0.9", "", "81", "81"},
             Case{"80", "1", "0.9", "", "80", "90"}, // refused: it would cost 72
             Case{"80", "1", "0.5", "", "50", "50"}, // the plan alone makes it so
             Case{"100", "0.8", "1.2", "85", "80", "85"},
             Case{"100", "0.8", "1.2", "60", "60", "60"},
             Case{"100", "0.8", "0.9", "", "80", "80"}, // a card makes nothing dearer
             Case{"120", "1", "0.5", "", "60", "50"},
         }) {
        for (const bool typedFirst : {true, false}) {
            // Two portions less one returned leave one, so the amount due is directly the price of
            // a single portion. The return finds its order through returnedLine.
            SettlementLine ordered = Line("1101", "2", "100"), back = Line("1101", "-1", "100", 1);
            ordered.id = 7, back.id = 8, back.returnedLine = 7;
            if (*c.card) ordered.memberPrice = back.memberPrice = Money(c.card);
            Prices prices({ordered, back}, {{"P", "P", Rate(c.plan), {}}});
            Settlement &settlement = prices.settlement;
            // Types only what differs from the price of 100 and the rate of 1. After a refusal it
            // leaves before Take(), so the settlement keeps its prices as with a cashier who gives
            // up.
            const auto type = [&] {
                AnyDiscount discount(settlement.Lines(), Rate("0.8"));
                discount.lines[0].isTicked = true;
                if (Money(c.price) != Money("100") && !discount.SetPrice(Money(c.price)).isEmpty()) return;
                if (Rate(c.rate) != Rate("1") && !discount.SetRate(Rate(c.rate)).isEmpty()) return;
                EXPECT_FALSE(discount.Accept());
                settlement.Take(discount);
            };
            if (typedFirst) type();
            settlement.SelectMember(Member("1", "P"));
            if (!typedFirst) type();
            EXPECT_EQ(prices.Due(), typedFirst ? c.typedFirst : c.typedLast) << c.price << " " << c.rate;
            // The same plan, now chosen by hand and without the member, must not go lower than the
            // operator's 80 or the plan's own price, whichever is less.
            settlement.SelectMember(SettlementMember{});
            settlement.ApplyDiscountPlan("P");
            EXPECT_GE(settlement.Sums().due, std::min(Money("80"), Money("100").Times(Rate(c.plan))));
        }
    }
}

TEST(Settlement, ACardLeavesAPriceThatWasTypedBesideAPlan)
{
    struct Case {
        const char *lowered, *plan, *typed; // a plan that the operator's limit holds back, then another price
        const char *due;
    };
    // In the third case 85 × 0.7 would be 59.5, but the plan alone gives 70, so the price is held
    // there. The next typed price keeps that proportion: 120 × 70 / 85 is a little over 98.82,
    // expected as 98.83. In the first two the plan is held back entirely at 80, so 90 and 120 stay
    // as typed.
    for (const Case &c : {Case{"80", "0.88", "90", "90"}, Case{"80", "0.95", "120", "120"},
                          Case{"85", "0.7", "120", "98.83"}, Case{"95", "0.9", "100", "90"}}) {
        Prices prices({Line("1101", "1", "100")}, {{"P", "P", Rate(c.plan), {}}, {"HALF", "HALF", Rate("0.5"), {}}});
        const auto type = [&](const char *price) {
            AnyDiscount discount(prices.settlement.Lines(), Rate("0.8"));
            discount.TickAll(true);
            EXPECT_EQ(discount.SetPrice(Money(price)), "");
            EXPECT_FALSE(discount.Accept());
            prices.settlement.Take(discount);
        };
        type(c.lowered);
        prices.settlement.ApplyDiscountPlan("P");
        type(c.typed);
        EXPECT_EQ(prices.Due(), c.due);
        // The card in the middle halves the price for a while. When the plain card returns, the
        // bill must come back to the same amount, without any trace of the steps between.
        for (const char *plan : {"", "HALF", ""}) prices.settlement.SelectMember(Member("1", plan));
        EXPECT_EQ(prices.Due(), c.due) << "this card gives no discount";
    }
}

// For each line the better of the chosen plan and the card's plan wins: the first dish keeps 50
// from its rule and the second gets 90 from the card. The chosen plan is remembered, so 95 appears
// as soon as the member is gone.
TEST(Settlement, ACardNeverTakesAwayABetterPlan)
{
    Prices prices({Line("1101", "1", "100"), Line("1201", "1", "100")},
                  {{"card", "card", Rate("0.9"), {}},
                   {"half", "half", Rate("2"), {Rule(1, "11", "0.5")}},
                   {"weak", "weak", Rate("0.95"), {}}});
    prices.settlement.ApplyDiscountPlan("half");
    prices.settlement.SelectMember(Member("1", "card"));
    EXPECT_EQ(prices.Amounts(), "50 90");
    prices.settlement.ApplyDiscountPlan("weak");
    EXPECT_EQ(prices.Amounts(), "90 90");
    prices.settlement.SelectMember(SettlementMember{});
    EXPECT_EQ(prices.Amounts(), "95 95");

    SettlementLine lowered = Line("1101", "1", "80"); // from 100, by somebody who may give a fifth
    lowered.firstPrice = Money("100"), lowered.lowestRate = Rate("0.8");
    // The plan alone makes 70 of the first price, and 80 × 0.7 = 56 is held there. The card alone
    // would make 85, so it must not push the price on to 80 × 0.85 = 68.
    Prices held({lowered}, {{"card", "card", Rate("0.85"), {}}, {"plan", "plan", Rate("0.7"), {}}});
    held.settlement.ApplyDiscountPlan("plan");
    EXPECT_EQ(held.Amounts(), "70");
    held.settlement.SelectMember(Member("1", "card"));
    EXPECT_EQ(held.Amounts(), "70");
}

// Two portions at 30, one of them taken back: the guests pay for one.
TEST(AnyDiscount, ReachesWhatWasTakenBack)
{
    SettlementLine ordered = Line("1101", "2", "30"), back = Line("1101", "-1", "30", 1);
    ordered.id = 7, back.id = 8, back.returnedLine = 7;
    // At rate 0.5 the two portions cost 30 and the return gives back 15. If the return kept its
    // old price of 30, the guests would pay nothing.
    for (const auto &[price, rate, due] :
         {std::tuple{"30", "0.5", "15"}, {"20", "1", "20"}, {"0", "1", "0"}, {"30", "1", "30"}}) {
        Prices prices({ordered, back});
        AnyDiscount discount(prices.settlement.Lines(), {});
        // Only the order is ticked; the return has to follow through returnedLine.
        discount.lines[0].isTicked = true;
        EXPECT_EQ(discount.SetRate(Rate(rate)) + discount.SetPrice(Money(price)), "");
        EXPECT_FALSE(discount.Accept());
        prices.settlement.Take(discount);
        EXPECT_EQ(prices.Due(), due);
    }
}

TEST(AnyDiscount, AReturnHasNoPriceOfItsOwn)
{
    SettlementLine ordered = Line("1101", "2", "28"), back = Line("1101", "-1", "28", 1);
    ordered.id = 7, back.id = 8;
    for (const qint64 returned : {7, 99}) { // its line may have gone to another bill
        back.returnedLine = returned;
        Prices prices({ordered, back});
        AnyDiscount discount(prices.settlement.Lines(), Rate("0.8"));
        // Far too high a price, typed into the row of the return. It is neither reported nor taken
        // over: the return still gives back 28, whether or not its order is on this bill.
        discount.lines[1].price = Money("500");
        discount.lines[1].rate = Rate("0.9");
        EXPECT_FALSE(discount.Accept());
        prices.settlement.Take(discount);
        EXPECT_EQ(prices.Amounts(), "56 -28");
    }
}

TEST(CardItem, IsOfferedForWhatTheBillHolds)
{
    // 1102 is here only as a gift, which needs no card. Its card is therefore not offered, and
    // three of the four remain.
    const std::vector<SettlementLine> lines{Line("1101", "5", "28"), Line("1101", "1", "28", 2),
                                            Line("1102", "1", "28", 2)};
    std::vector<CardItem> items = CardItems({{.dish = "1101", .left = Quantity("3")},
                                             {.dish = "1101", .isTime = true, .left = Quantity("90")},
                                             {.dish = "1101", .isUnlimited = true},
                                             {.dish = "1102", .left = Quantity("3")}},
                                            lines);
    ASSERT_EQ(items.size(), 3u);
    struct Case {
        size_t item;
        const char *preset, *taken, *why;
    };
    // The preset is the smaller of what the card has left and what was eaten without gifts: 3 of 5
    // for the first card, 5 of 90 for the time card. Both bounds are checked again when the number
    // is changed, and time cards speak of minutes instead of times.
    for (const Case &c : {
             Case{0, "3", "3", ""},
             Case{0, "3", "4", "本单扣除次数不能大于可用的总次数。"}, // more than the card has
             Case{0, "3", "0", "本单扣除次数只能是大于0的数量。"},
             Case{1, "5", "6", "本单扣除分钟数不能大于可用的总分钟数。"}, // more than was eaten
             Case{1, "5", "-1", "本单扣除分钟数只能是大于0的数量。"},
             Case{2, "5", "5", ""},
         }) {
        CardItem item = items[c.item];
        EXPECT_EQ(item.taken, Quantity(c.preset));
        item.taken = Quantity(c.taken);
        EXPECT_EQ(item.WhyNot(), c.why);
    }
}
