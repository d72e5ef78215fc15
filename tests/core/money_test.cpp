/*
 * Checks the arithmetic of Money, which keeps four decimals. Parsing, products and quotients round
 * halves to the even digit, once, at the end of the calculation; whole yuan follow a rule of their
 * own. The cases sit on exact halves, around zero and at large amounts, where a wrong rule or a
 * narrow intermediate value would show. Money, Quantity and Rate are separate types, and the
 * compiler is made to prove that they don't mix.
 */
#include "core/money.h"

#include "core/error.h"

#include <gtest/gtest.h>

// Failures name amounts as people write them.
void PrintTo(Money amount, std::ostream *out) { *out << amount.Exact().toStdString(); }

TEST(Money, ReadsTypedAndStoredAmounts)
{
    struct Case {
        // The typed text, then the amount with four decimals, with two, and without trailing
        // zeros.
        const char *typed, *exact, *text, *shortest;
    };
    // With halves to even, 1.00005 falls to 1.0000 while 1.00015 rises to 1.0002. A single digit
    // far behind the half, as in 1.000050000000000000000001, is enough to round up, so parsing may
    // not stop at the fifth decimal. An amount that rounds to zero loses its minus sign.
    for (const Case &c : {
             Case{"12.5", "12.5000", "12.50", "12.5"},
             Case{" 12. ", "12.0000", "12.00", "12"},
             Case{".5", "0.5000", "0.50", "0.5"},
             Case{"-.0100", "-0.0100", "-0.01", "-0.01"},
             Case{"+100", "100.0000", "100.00", "100"},
             Case{"-0", "0.0000", "0.00", "0"},
             Case{"-0.004", "-0.0040", "0.00", "-0.004"},
             Case{"1.00005", "1.0000", "1.00", "1"}, // halves to even
             Case{"1.00015", "1.0002", "1.00", "1.0002"},
             Case{"1.000050", "1.0000", "1.00", "1"},
             Case{"1.000050000000000000000001", "1.0001", "1.00", "1.0001"},
             Case{"-1.00015", "-1.0002", "-1.00", "-1.0002"},
             Case{"9.99995", "10.0000", "10.00", "10"},
             Case{"99999999999999.9999", "99999999999999.9999", "100000000000000.00", "99999999999999.9999"},
         }) {
        const auto amount = Money::Parse(c.typed);
        ASSERT_TRUE(amount) << c.typed;
        EXPECT_EQ(amount->Exact().toStdString(), c.exact);
        EXPECT_EQ(amount->Text().toStdString(), c.text);
        EXPECT_EQ(amount->Shortest().toStdString(), c.shortest);
        // The exact text must read back as the same amount.
        EXPECT_EQ(Money(amount->Exact()), *amount);
        EXPECT_EQ(Money(c.typed), *amount) << c.typed;
    }
    // Texts without a digit, with separators, units or exponents, and numbers too large are
    // refused: Parse returns nothing, the constructor throws.
    for (const char *typed :
         {"", " ", "-", ".", "-.", "1.2.3", "1,000", "1 000", "12元", "1e3", "--1", "100000000000000000000"}) {
        EXPECT_FALSE(Money::Parse(typed)) << typed;
        EXPECT_THROW(Money{typed}, Error) << typed;
    }
}

// What a swap of two arguments would need.
template <class One, class Other>
concept Mixes = requires(One one, Other other)
{
    one + other;
}
|| requires(One one, Other other) { one < other; }
|| std::is_constructible_v<One, Other>;

TEST(Money, IsNeitherAQuantityNorARate)
{
    // This positive case shows that the concept can hold at all; otherwise the negations below
    // would prove nothing.
    static_assert(Mixes<Money, Money>);
    static_assert(!Mixes<Money, Quantity> && !Mixes<Quantity, Money>);
    static_assert(!Mixes<Money, Rate> && !Mixes<Rate, Money>);
    static_assert(!Mixes<Quantity, Rate> && !Mixes<Rate, Quantity>);
}

TEST(Money, ProductsAreExactAndRoundedOnce)
{
    struct Case {
        const char *price, *quantity, *rate, *amount;
    };
    // 0.01 × 0.005 is 0.00005 and would round to 0 before the rate is applied, but times 1.5 it is
    // 0.000075, which gives 0.0001. In the last case the factors, as ten-thousandths, multiply to
    // about 10^20, more than 64 bits hold, even before the rate.
    for (const Case &c : {
             Case{"68.50", "0.755", "0.88", "45.5114"},
             Case{"10.01", "1.005", "1", "10.0600"}, // 10.06005
             Case{"10.03", "1.005", "1", "10.0802"}, // 10.08015
             Case{"-10.03", "1.005", "1", "-10.0802"},
             Case{"0.0001", "0.5", "1", "0"},
             Case{"0.0003", "0.5", "1", "0.0002"},
             Case{"0.01", "0.005", "1.5", "0.0001"}, // two roundings would leave 0
             Case{"99999999.99", "9999.9999", "0.5", "499999994950"},
         }) {
        EXPECT_EQ(Money(c.price).Times(Quantity(c.quantity), Rate(c.rate)), Money(c.amount)) << c.price;
        EXPECT_EQ(Money(c.price).Times(Quantity(c.quantity)),
                  Money(c.price).Times(Quantity(c.quantity), Rate::Whole(1)))
            << c.price;
    }
}

TEST(Money, WholeAndCutAmounts)
{
    struct Case {
        const char *amount;
        int whole, tens, hundreds;
    };
    // WholeYuan rounds halves upwards, also below zero: 12.50 becomes 13 but -12.50 becomes -12.
    // CutTo drops the remainder towards zero, so -25 cut to tens is -20.
    for (const Case &c : {
             Case{"12.50", 13, 10, 0},
             Case{"12.4999", 12, 10, 0},
             Case{"128.60", 129, 120, 100},
             Case{"0", 0, 0, 0},
             Case{"-0.50", 0, 0, 0},
             Case{"-0.51", -1, 0, 0},
             Case{"-12.50", -12, -10, 0},
             Case{"-25", -25, -20, 0},
             Case{"1288", 1288, 1280, 1200},
         }) {
        EXPECT_EQ(Money(c.amount).WholeYuan(), Money::Whole(c.whole)) << c.amount;
        EXPECT_EQ(Money(c.amount).CutTo(10), Money::Whole(c.tens)) << c.amount;
        EXPECT_EQ(Money(c.amount).CutTo(100), Money::Whole(c.hundreds)) << c.amount;
    }
}

TEST(Money, QuotientsAreRoundedOnceHalvesToEven)
{
    struct Case {
        const char *amount, *divisor, *quotient;
    };
    // Dividing by zero gives zero and doesn't throw. 0.0003 / 2 is 0.00015, a half that goes to
    // the even 0.0002.
    for (const Case &c : {
             Case{"100", "3", "33.3333"},
             Case{"0.0001", "2", "0"},
             Case{"0.0003", "2", "0.0002"},
             Case{"0.0003", "-2", "-0.0002"},
             Case{"99999999999", "0.5", "199999999998"},
             Case{"12", "0", "0"},
         })
        EXPECT_EQ(Money(c.amount).DividedBy(Quantity(c.divisor)), Money(c.quotient)) << c.amount << " / " << c.divisor;
    // Unlike WholeYuan, Rounded sends halves to the even digit, so 2.5 becomes 2.
    EXPECT_EQ(Money("2.5").Rounded(0), Money("2"));
    EXPECT_EQ(Money("-0.875").Rounded(2), Money("-0.88"));
}
