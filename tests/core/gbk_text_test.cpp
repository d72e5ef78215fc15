/*
 * Checks the layout of text whose width is counted in GBK bytes, where a Chinese character takes
 * two and ASCII one. First come fitting and padding of single texts, then wrapping, then table
 * rows that combine both, and last the test for characters that GBK lacks. A two-byte character
 * must never be split.
 */
#include "core/gbk_text.h"

#include <gtest/gtest.h>

TEST(GbkText, FitsColumnsOfBytes)
{
    struct Case {
        const char *text;
        int width;
        const char *fitted, *right, *left, *centred;
    };
    // FitWidth cuts as well as pads: "A宫保" has five bytes, and in four there is room for "A宫" and
    // a space instead of half a character. The Pad functions leave longer text whole. Centring 4
    // bytes in 9 puts 5 / 2 = 2 spaces on either side and drops the odd one.
    for (const Case &c : {
             Case{"A1", 5, "A1   ", "A1   ", "   A1", " A1 "},
             Case{"宫保", 9, "宫保     ", "宫保     ", "     宫保", "  宫保  "},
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

TEST(GbkText, LongTextsGoOnInTheNextLine)
{
    const auto wrapped = [](const char *text, int width) { return WrapWidth(text, width).join('|'); };
    // The first line fills its 14 bytes exactly. The rest would need 7 + 8 = 15, so it breaks
    // after the comma.
    EXPECT_EQ(wrapped("少辣,不要香菜,不要葱,花生过敏", 14), "少辣,不要香菜,|不要葱,|花生过敏");
    EXPECT_EQ(wrapped("少辣,不要葱", 11), "少辣,不要葱");
    EXPECT_EQ(wrapped("花生过敏", 5), "花生|过敏");
    EXPECT_EQ(wrapped("abc def", 3), "abc|def");
    EXPECT_EQ(wrapped("", 5), "");
    // A line takes at least one character, however narrow it is, so wrapping always ends.
    EXPECT_EQ(wrapped("宫保", 0), "宫|保");
}

TEST(GbkText, ARowOfATableShowsAllOfEachCell)
{
    const auto row = [](const char *name, const char *price, const char *count, const char *sum) {
        return TextRow({{name, 12, true}, {price, 7}, {count, 6}, {sum, 7}}, 32).join('|');
    };
    EXPECT_EQ(row("水煮鱼", "78", "1", "78"), "水煮鱼      78     1     78     ");
    // The name fills its 12 bytes. A space is put after it and taken from the price column, so the
    // later columns stay in place.
    EXPECT_EQ(row("最低消费差额", "30", "1", "30"), "最低消费差额 30    1     30     ") << "apart from its price";
    EXPECT_EQ(row("北京烤鸭(半只)", "128", "1", "128"), "北京烤鸭(半 128    1     128    |只)");
    EXPECT_EQ(row("茅台酒", "1888.88", "28", "888.88"), "茅台酒      1888.88 28   888.88 ");
    // The sum needs 8 bytes in a column of 7, so the numbers move to the right edge with single
    // spaces between them.
    EXPECT_EQ(row("茅台酒", "1888.88", "28", "52888.64"), "茅台酒       1888.88 28 52888.64")
        << "where the columns end too early";
    EXPECT_EQ(row("二十年陈酿茅台酒", "1888.88", "28", "52888.64"),
              "二十年陈酿茅台酒|             1888.88 28 52888.64");
}

TEST(GbkText, SaysWhatItLacks)
{
    EXPECT_TRUE(IsGbk("镕 é ①￥100"));
    EXPECT_FALSE(IsGbk("¥100"));
    EXPECT_FALSE(IsGbk("😀"));
}
