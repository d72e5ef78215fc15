#include "rules/stock/document_line.h"

#include "tests/support/refusal.h"

#include <gtest/gtest.h>

namespace {

const DocumentLine beer{{"107"}, "啤酒", "瓶"};
UnitConversion Units(const char *big, const char *small) { return {{"107"}, "毫升", Money(small), "箱", Money(big)}; }

TEST(DocumentLine, AddsItsThreeUnitsUp)
{
    struct Case {
        const char *bigRatio, *smallRatio, *base, *big, *small, *total, *amount;
    };
    for (const Case &c : {
             Case{"12", "500", "1", "2", "250", "25.5", "76.5"},
             Case{"0", "0", "1", "2", "250", "1", "3"}, // units that it doesn't have count nothing
             Case{"0", "3", "0", "0", "1", "0.3333", "0.9999"},
             Case{"0", "3", "0", "0", "3", "1", "3"},
             Case{"12", "0", "-1", "1", "0", "11", "33"},
         }) {
        const DocumentLine line = beer.Entered(Money("3"), {Money(c.base), Money(c.big), Money(c.small)},
                                               Units(c.bigRatio, c.smallRatio));
        EXPECT_EQ(line.quantity.Shortest(), c.total);
        EXPECT_EQ(line.amount.Shortest(), c.amount);
    }
    const Money huge("999999999");
    EXPECT_EQ(RefusalOf([&] { beer.Entered(huge, {.base = huge}, {}); }), "数量或金额过大！");
    EXPECT_EQ(RefusalOf([&] { beer.Entered({}, {.big = huge}, Units("999999999", "0")); }), "数量或金额过大！");
}

TEST(DocumentLine, KeepsItsQuantityWhenTheUnitsOfTheGoodsChange)
{
    const DocumentLine line = beer.Entered(Money("3"), {Money("1"), Money("2"), Money("250")}, Units("12", "500"));
    for (const UnitConversion &now : {Units("12", "500"), Units("0", "500"), Units("12", "0"), Units("10", "500"),
                                      UnitConversion{{"107"}, "", {}, "打", Money("6")}})
        EXPECT_EQ(line.Entered(line.price, line.CountsIn(now), now).quantity, Money("25.5"));
    EXPECT_EQ(line.CountsIn(Units("12", "500")).big, Money("2"));
    EXPECT_EQ(line.CountsIn(Units("10", "500")).base, Money("25.5"));
}

} // namespace
