#include "core/gbk_text.h"

#include <gtest/gtest.h>

TEST(GbkText, FitsColumnsOfBytes)
{
    struct Case {
        const char *text;
        int width;
        const char *fitted, *right, *left, *centred;
    };
    for (const Case &c : {
             Case{"A1", 5, "A1   ", "A1   ", "   A1", " A1 "}, Case{"宫保", 9, "宫保     ", "宫保     ", "     宫保", "  宫保  "},
             Case{"宫保", 4, "宫保", "宫保", "宫保", "宫保"}, Case{"A宫保", 4, "A宫 ", "A宫保", "A宫保", "A宫保"},
             Case{"喆堃镕", 3, "喆 ", "喆堃镕", "喆堃镕", "喆堃镕"}, // second bytes below 7F
             Case{"喆A堃", 4, "喆A ", "喆A堃", "喆A堃", "喆A堃"}, Case{"宫保", 1, " ", "宫保", "宫保", "宫保"},
             Case{"宫保", 0, "", "宫保", "宫保", "宫保"}, Case{"", 2, "  ", "  ", "  ", "  "},
             Case{"€", 2, "€ ", "€ ", " €", "€"}, // the only byte above 7F that stands alone
         }) {
        EXPECT_EQ(FitWidth(c.text, c.width), c.fitted) << c.text;
        EXPECT_EQ(PadRight(c.text, c.width), c.right) << c.text;
        EXPECT_EQ(PadLeft(c.text, c.width), c.left) << c.text;
        EXPECT_EQ(PadCenter(c.text, c.width), c.centred) << c.text;
    }
    EXPECT_EQ(GbkBytes(FitWidth("A😀B", 4)), "A?B ");
}

TEST(GbkText, SaysWhatItLacks)
{
    EXPECT_TRUE(IsGbk("镕 é ①￥100"));
    EXPECT_FALSE(IsGbk("¥100"));
    EXPECT_FALSE(IsGbk("😀"));
}
