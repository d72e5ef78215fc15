/*
 * Checks how InLines breaks a text to a pixel width and shortens what doesn't fit, measuring with
 * the same font metrics.
 */
#include "ui/theme/in_lines.h"

#include <gtest/gtest.h>

TEST(InLinesTest, ALongNameGoesOnInTheNextLine)
{
    const QFontMetrics metrics{QFont("宋体")};
    const int width = metrics.horizontalAdvance("临湖观景豪");
    const QString name = "临湖观景豪华包厢八号";
    EXPECT_EQ(InLines("荷花", metrics, width, 2), QStringList("荷花"));
    EXPECT_EQ(InLines(name, metrics, width, 2), QStringList({"临湖观景豪", "华包厢八号"}));
    EXPECT_EQ(InLines(name, metrics, 1, 3).size(), 3) << "a line takes one sign at least";
    for (const int lines : {1, 2}) {
        // Twenty signs at five a line need four lines, so one or two must end in an ellipsis that
        // still fits the width.
        const QStringList shown = InLines(name + name, metrics, width, lines);
        EXPECT_EQ(shown.size(), lines);
        EXPECT_TRUE(shown.last().endsWith("…")) << shown.last().toStdString();
        EXPECT_LE(metrics.horizontalAdvance(shown.last()), width);
    }
}
