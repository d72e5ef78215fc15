/*
 * Checks the arithmetic of a stock line whose quantity is typed in three units at once. A constant
 * beer line goes through Entered with a price, three counts and the unit ratios of the goods, and
 * comes back as a new line with one quantity and one amount. The second test splits such a line
 * with CountsIn under changed ratios and enters it again, which must not move its quantity.
 */
#include "rules/stock/document_line.h"

#include "tests/support/refusal.h"

#include <gtest/gtest.h>

namespace {

const DocumentLine beer{{"107"}, "啤酒", "瓶"};
UnitConversion Units(const char *big, const char *small)
{
    return {{"107"}, "毫升", Quantity(small), "箱", Quantity(big)};
}

TEST(DocumentLine, AddsItsThreeUnitsUp)
{
    struct Case {
        const char *bigRatio, *smallRatio, *base, *big, *small, *total, *amount;
    };
    for (const Case &c : {
             // 1 + 2 × 12 + 250 / 500 = 25.5, and at a price of 3 that makes 76.5.
             Case{"12", "500", "1", "2", "250", "25.5", "76.5"},
             Case{"0", "0", "1", "2", "250", "1", "3"}, // units that it doesn't have count nothing
             Case{"0", "3", "0", "0", "1", "0.3333", "0.9999"},
             Case{"0", "3", "0", "0", "3", "1", "3"},
             Case{"12", "0", "-1", "1", "0", "11", "33"},
         }) {
        const DocumentLine line = beer.Entered(Money("3"), {Quantity(c.base), Quantity(c.big), Quantity(c.small)},
                                               Units(c.bigRatio, c.smallRatio));
        EXPECT_EQ(line.quantity.Shortest(), c.total);
        EXPECT_EQ(line.amount.Shortest(), c.amount);
    }
    const Quantity huge("999999999");
    EXPECT_EQ(RefusalOf([&] { beer.Entered(huge.As<Money>(), {.base = huge}, {}); }), "数量或金额过大！");
    // There is no price here, so it is the conversion itself that overflows.
    EXPECT_EQ(RefusalOf([&] { beer.Entered({}, {.big = huge}, Units("999999999", "0")); }), "数量或金额过大！");
}

TEST(DocumentLine, KeepsItsQuantityWhenTheUnitsOfTheGoodsChange)
{
    const DocumentLine line = beer.Entered(Money("3"), {Quantity("1"), Quantity("2"), Quantity("250")},
                                           Units("12", "500"));
    for (const UnitConversion &now : {Units("12", "500"), Units("0", "500"), Units("12", "0"), Units("10", "500"),
                                      UnitConversion{{"107"}, "", {}, "打", Quantity("6")}})
        EXPECT_EQ(line.Entered(line.price, line.CountsIn(now), now).quantity, Quantity("25.5"));
    EXPECT_EQ(line.CountsIn(Units("12", "500")).big, Quantity("2"));
    // With 10 to the box instead of 12 the typed counts no longer fit, so the whole quantity falls
    // to the base unit.
    EXPECT_EQ(line.CountsIn(Units("10", "500")).base, Quantity("25.5"));
}

} // namespace
