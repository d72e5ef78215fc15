/*
 * Checks a table of number series against the full list each should give.
 */
#include "chipwriter/card_numbers.h"

#include <gtest/gtest.h>

// The two flags skip 4 and 7. A number has one digit raised at a time: 39 is followed by 50, 44
// gives 54, and 449 gives 549. Leading zeros keep the width, while 99 grows to 100.
TEST(CardNumbers, CountUpAndLeaveOutUnluckyDigits)
{
    struct Case {
        NumberSeries series;
        // Empty where the start is refused for its length. Leading zeros count towards that, but
        // counting may go beyond it.
        const char *numbers;
    };
    for (const Case &c : {
             Case{{"NW", "0001", "Z", 10, true, true},
                  "NW0001Z NW0002Z NW0003Z NW0005Z NW0006Z NW0008Z NW0009Z NW0010Z NW0011Z NW0012Z"},
             Case{{"", "38", "", 5, true, true}, "38 39 50 51 52"},
             Case{{"", "44", "", 2, true, false}, "54 55"},
             Case{{"", "447", "", 2, true, true}, "448 549"},
             Case{{"", "699", "", 2, false, true}, "699 800"},
             Case{{"", "99", "", 3, false, false}, "99 100 101"},
             Case{{"", "0", "", 2, true, true}, "0 1"},
             Case{{"", "4000000000000000", "", 1, true, false}, "5000000000000000"},
             Case{{"", "9999999999999999", "", 2, true, true}, "9999999999999999 10000000000000000"},
             Case{{"", "00000000000000001", "", 1, true, true}, ""},
             Case{{"", "99999999999999999999", "", 1, true, true}, ""},
         })
        EXPECT_EQ(GenerateCardNumbers(c.series).join(' '), QString(c.numbers)) << c.series.start.toStdString();
}
