#include "core/comma_text.h"

#include <gtest/gtest.h>

TEST(CommaText, ReadsWhatItWrites)
{
    struct Case {
        QStringList items;
        const char *text;
    };
    for (const Case &c : {
             Case{{}, ""},
             Case{{""}, R"("")"},
             Case{{"", ""}, ","},
             Case{{"少盐", "不放葱"}, "少盐,不放葱"},
             Case{{"多放 醋", "[自带, 酒]"}, R"("多放 醋","[自带, 酒]")"},
             Case{{R"(9"披萨)", R"(")", "两\n行"}, "\"9\"\"披萨\",\"\"\"\",\"两\n行\""},
             Case{{"少盐", "", "少糖", ""}, "少盐,,少糖,"},
         }) {
        EXPECT_EQ(WriteCommaText(c.items), c.text);
        EXPECT_EQ(ReadCommaText(c.text), c.items) << c.text;
    }
}

TEST(CommaText, ReadsWhatPeopleType)
{
    struct Case {
        const char *text;
        QStringList items;
    };
    for (const Case &c : {
             Case{"  ", {}},
             Case{" 少盐 , 少糖  不辣 ", {"少盐", "少糖", "不辣"}},
             Case{R"("少 盐"不辣)", {"少 盐", "不辣"}},
             Case{R"(少盐,"没有 结尾)", {"少盐", "没有 结尾"}},
             Case{R"(9"披萨,")", {R"(9"披萨)", ""}},
         })
        EXPECT_EQ(ReadCommaText(c.text), c.items) << c.text;
}
