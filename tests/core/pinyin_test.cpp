/*
 * Checks how Chinese names become Latin letters, in three forms: upper-case initials for dishes,
 * goods and tables, whole readings with spaces between them, and codes for people governed by
 * flags and a greatest length.
 */
#include "core/pinyin.h"

#include <gtest/gtest.h>

TEST(Pinyin, ShortCodesOfDishesGoodsAndTables)
{
    struct Case {
        const char *name, *code;
    };
    // The neighbours of a character decide its reading: 咖 gives G in 咖喱 but K in 咖啡, and 藏 gives Z
    // in 藏红花 but C in 冷藏. Full-width letters and digits become plain ones.
    for (const Case &c : {
             Case{"宫保鸡丁", "GBJD"},
             Case{"可乐(大)", "KL(D)"},
             Case{"1号桌", "1HZ"},
             Case{" 豪华 包间-A ", "HHBJ-A"},
             Case{"鱼香茄子", "YXQZ"},
             Case{"重庆小面", "CQXM"},
             Case{"长城干红", "CCGH"},
             Case{"葱烧海参", "CSHS"},
             Case{"辣炒花蛤", "LCHG"},
             Case{"咖喱鸡 咖啡", "GLJKF"},
             Case{"藏红花 冷藏", "ZHHLC"},
             Case{"厦门沙茶面", "XMSCM"},
             Case{"绿豆糕，半份", "LDGBF"},
             Case{"ＡＢ１（大）！", "AB1(D)"},
             Case{"③号 ⑿ Ⅻ θα", "3H11TA"},
             Case{"紅燒獅子頭", "HSSZT"},
             Case{"😀。", ""},
         })
        EXPECT_EQ(MakeMnemonicCode(c.name).toStdString(), c.code) << c.name;
}

TEST(Pinyin, WholeReadings)
{
    EXPECT_EQ(THzSpell{"宫保"}.HzSpell(), "gong bao");
    EXPECT_EQ(THzSpell{" 绿茶 2 ⑿ ，"}.HzSpell(), "lv cha 2 12");
    EXPECT_EQ(THzSpell{"宫保A"}.PyHead(), "gbA");
}

TEST(Pinyin, ShortCodesOfPeople)
{
    struct Case {
        const char *name;
        int flags, longest;
        const char *code;
    };
    // Flag 0 takes initials and 1 whole syllables; 2 puts a question mark for a sign without a
    // code, 4 keeps inner spaces and punctuation, and -1 gives nothing. The length counts letters,
    // so a syllable may be cut: ZHANGS.
    for (const Case &c : {
             Case{"张三", 0, 50, "ZS"},
             Case{"张三", 1, 50, "ZHANGSAN"},
             Case{"张三", 1, 6, "ZHANGS"},
             Case{"张三", -1, 50, ""},
             Case{"A张 3，(先生)", 0, 50, "AZ3XS"},
             Case{"A张 3，(先生)", 4, 50, "AZ 3,(XS)"},
             Case{"张。三", 2, 50, "Z?S"},
             Case{"Ａ③α⑿", 0, 50, "A3A12"},
             Case{"行长重乐曾单朴", 1, 50, "HANGZHANGZHONGLECENGDANPU"},
             Case{"啊中国会员银发", 1, 50, "AZHONGGUOHUIYUANYINFA"},
         })
        EXPECT_EQ(PinyinOfText(c.name, c.flags, c.longest).toStdString(), c.code) << c.name << ' ' << c.flags;
}
