/*
 * Checks how marked-up text is cut into runs of one style and colour, and how high such text
 * stands when wrapped to a width. MarkNames goes first, so that a name in square brackets comes
 * out red, and RunsOf cuts its result.
 */
#include "ui/forms/tagged_text.h"

#include "ui/theme/palette.h"

#include <QFont>

#include <gtest/gtest.h>

TEST(TaggedText, IsCutIntoRuns)
{
    const QColor blue = Colour::Title, red = Colour::Alarm;
    struct Case {
        QString text;
        std::vector<TextRun> runs;
    };
    // A break starts a new run that begins with a line feed, a later style replaces the earlier
    // one instead of adding to it, and unknown tags vanish but still split the run. An opening
    // bracket that is never closed stays text, and entities stay as written.
    for (const Case &c : {
             Case{"不具备[宾客结账]的权限",
                  {{"不具备[", TextRun::Plain, blue},
                   {"宾客结账", TextRun::Plain, red},
                   {"]的权限", TextRun::Plain, blue}}},
             Case{"一<br>二<BR>三",
                  {{"一", TextRun::Plain, blue}, {"\n二", TextRun::Plain, blue}, {"\n三", TextRun::Plain, blue}}},
             Case{"<b>粗<i>斜</F>平",
                  {{"粗", TextRun::Bold, blue}, {"斜", TextRun::Italic, blue}, {"平", TextRun::Plain, blue}}},
             Case{"鱼<2斤", {{"鱼<2斤", TextRun::Plain, blue}}},
             Case{"A<X>B</br>C",
                  {{"A", TextRun::Plain, blue}, {"B", TextRun::Plain, blue}, {"C", TextRun::Plain, blue}}},
             Case{"<img src=x>&lt;", {{"&lt;", TextRun::Plain, blue}}},
             Case{"", {}},
         })
        EXPECT_EQ(RunsOf(MarkNames(c.text)), c.runs) << c.text.toStdString();
}

TEST(TaggedText, WrapsAtTheWidth)
{
    const QFont font("宋体", 12);
    const QString text = QString("餐").repeated(40);
    const int line = TaggedTextHeight("餐", font, 200);
    // Holds as long as fewer than 20 of the 40 characters fit into a width of 200.
    EXPECT_GE(TaggedTextHeight(text, font, 200), 3 * line);
    EXPECT_EQ(TaggedTextHeight("餐<br>台", font, 200), 2 * line);
    EXPECT_EQ(TaggedTextHeight("餐", font, 1), line); // at least one character on a line
}
