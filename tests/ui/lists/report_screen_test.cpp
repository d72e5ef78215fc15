/*
 * Checks report screens without a database: the fixture describes two tabs, answers their
 * questions from rows made in memory and notes each question as text. A press or a chosen filter
 * becomes an Asked, Answer() turns it into dishes, and the detail list is built from the current
 * dish and the question. Comparing the notes shows when the screen asks and with which range. The
 * last test needs no screen and checks how columns format cells and footers.
 */
#include "ui/lists/report_screen.h"

#include "core/made_row.h"
#include "tests/support/hands.h"
#include "tests/support/mouse.h"

#include <QTableView>

#include <gtest/gtest.h>

class ReportScreenTest : public testing::Test {
protected:
    // Both tabs are alike except for title and precision, so a difference in what they ask comes
    // from the precision or from state that each keeps for itself.
    ReportPage::Description Sales(const QString &tab, Precision precision)
    {
        const ReportPage::Detail portions{
            .caption = [](const Row *dish) { return "明细" + (dish ? dish->Text("name") : ""); },
            .columns = {{"条件", "text"}},
            .rows =
                [](const Row &dish, const Asked &asked) {
                    // Joins the dish with the searched text, so the result tells which row and
                    // which question it came from: 鱼 asked with 1 gives 鱼1.
                    return Rows{MakeRow({{"text", dish.Text("name") + asked.text}})};
                },
        };
        return {
            .tab = tab,
            .filters = {.range = {"时间：", precision},
                        .lists = {{"分类：", "所有分类", {{"03", "热菜"}}}},
                        .search = "名称："},
            .lists = {{.title = tab,
                       .columns = {{"菜品", "name"}},
                       .rows = [this](const Asked &asked) { return Answer(asked); },
                       .details = {portions}}},
        };
    }
    Rows Answer(const Asked &asked)
    {
        // Noted before the failure below, so a question that fails counts as well. A chosen
        // category appears as its code, 03, and 所有分类 as an empty part.
        questions << QStringList{asked.from, asked.to, asked.chosen[0], asked.text}.join('|');
        if (asked.text == "坏") throw Error("查询失败！");
        return asked.text == "无" ? Rows() : Rows{MakeRow({{"name", "鱼"}}), MakeRow({{"name", "肉"}})};
    }
    QString Details()
    {
        const Rows &rows = screen.Page().DetailGrid().GetRows();
        return rows.empty() ? QString() : rows.front().Text("text");
    }

    // Stands before screen because members are constructed in this order, and the screen's lambdas
    // write into it.
    QStringList questions;
    ReportScreen screen{{"销售", {Sales("按日", Precision::Minute), Sales("按月", Precision::Month)}}};
};

TEST_F(ReportScreenTest, EachFilterAsksOnceAndPagesKeepTheirOwnRange)
{
    screen.SetDays({{2024, 1, 31}, {2024, 2, 10}});
    screen.show();
    // Showing the screen asks nothing by itself.
    EXPECT_TRUE(questions.isEmpty());

    Click(screen, "查询");
    Type(screen, "分类：", "热菜");
    // Neither this nor the name asks yet. Return sends both in one question, with the blanks
    // around the name cut off.
    Type(screen, "至", "2024-02-10 13:05");
    Type(screen, "名称：", " 鱼 ");
    Press(screen, Qt::Key_Return);
    Click(screen, "timegroupbutton1");
    Click(screen, "昨天");
    // Changing the tab asks nothing either. The new page starts from the days of SetDays and has
    // neither the category nor the name of the first one.
    Click(screen, "按月");
    Click(screen, "查询");

    const QString yesterday = QDate::currentDate().addDays(-1).toString(Qt::ISODate);
    // Five questions for 查询, the category, Return, 昨天 and 查询 again. By the month, 31 January to 10
    // February widens to whole months, up to 29 February as 2024 is a leap year.
    EXPECT_EQ(questions,
              QStringList({"2024-01-31 00:00|2024-02-10 23:59||", "2024-01-31 00:00|2024-02-10 23:59|03|",
                           "2024-01-31 00:00|2024-02-10 13:05|03|鱼",
                           yesterday + " 00:00|" + yesterday + " 23:59|03|鱼", "2024-01-01 00:00|2024-02-29 23:59||"}));
}

TEST_F(ReportScreenTest, DetailsBelongToTheChosenRowAndToTheQuestionThatItAnswers)
{
    screen.show();
    Type(screen, "名称：", "1");
    Click(screen, "查询");
    EXPECT_EQ(Details(), "鱼1");
    SavePicture(screen, "report_screen");

    Type(screen, "名称：", "坏");
    ExpectBox("查询失败！");
    Click(screen, "查询");
    screen.GetGrid().setFocus();
    Press(screen, Qt::Key_Down);
    // The failed question left the old rows in place. Moving to the second one must give 肉1 and
    // not 肉坏, as the details go with the question that the rows answer and not with what is typed
    // now.
    EXPECT_EQ(Details(), "肉1");

    Type(screen, "名称：", "2");
    Click(screen, "查询");
    EXPECT_EQ(Details(), "鱼2");
    Type(screen, "名称：", "无");
    Click(screen, "查询");
    // No row is current, so the old details have to go too.
    EXPECT_EQ(Details(), "");
}

TEST_F(ReportScreenTest, FiguresAreGreyWhileTheyAreAboutOtherDays)
{
    screen.SetDays({{2024, 2, 1}, {2024, 2, 10}});
    screen.show();
    // Takes the smallest lightness, 0 for black to 255 for white, in the 60 by 60 pixels at the
    // list's top left corner. The corner is mapped to the screen's coordinates because the picture
    // is of the whole screen.
    const auto darkest = [this] { // of what the list shows
        const QImage shown = screen.grab().toImage();
        const QWidget &list = *screen.GetGrid().View().viewport();
        const QRect place(list.mapTo(&screen, QPoint(0, 0)), list.size());
        int lightness = 255;
        for (int x = place.left(); x < place.left() + 60; ++x)
            for (int y = place.top(); y < place.top() + 60; ++y)
                lightness = std::min(lightness, shown.pixelColor(x, y).lightness());
        return lightness;
    };
    Click(screen, "查询");
    const int usual = darkest();
    EXPECT_LT(usual, 80);
    Type(screen, "至", "2024-02-11 23:59");
    EXPECT_GT(darkest(), usual + 60);
    SavePicture(screen, "report_of_other_days");
    // Typing the old end again is enough to make the figures dark, without a new question.
    Type(screen, "至", "2024-02-10 23:59");
    EXPECT_EQ(darkest(), usual) << "it is about these days";
    Type(screen, "至", "2024-02-11 23:59");
    Click(screen, "查询");
    EXPECT_EQ(darkest(), usual);
}

TEST(ReportColumns, ShowTheirFormatInCellsAndFooters)
{
    // The values add up to exactly 4.5, so the mean is 1.5. The small negative one must round to
    // zero without keeping its minus sign.
    const Rows rows{MakeRow({{"x", "1.2345"}}), MakeRow({{"x", "-0.0004"}}), MakeRow({{"x", "3.2659"}})};
    struct Case {
        Format format;
        Footer footer;
        // The first two cells, the footer under the three rows, and the footer under no rows at
        // all.
        const char *first, *second, *below, *belowNothing;
    };
    for (const Case &c : {
             // 1.2345 becomes 1.234 with three decimals, so the half isn't rounded up. Percent
             // adds the sign without multiplying by 100. Under no rows a sum and a count are zero,
             // while a mean is left blank.
             Case{Decimals{2}, Footer::Sum, "1.23", "0.00", "4.50", "0.00"},
             Case{Decimals{3}, Footer::Sum, "1.234", "0.000", "4.500", "0.000"},
             Case{Percent{}, Footer::Count, "1.23%", "0.00%", "合计：3", "合计：0"},
             Case{Amount{}, Footer::Mean, "1.23", "0.00", "均价1.5", ""},
         }) {
        const Column column{"", "x", c.format, c.footer};
        EXPECT_EQ(
            QStringList({column.Text(rows[0]), column.Text(rows[1]), column.FooterText(rows), column.FooterText({})}),
            QStringList({c.first, c.second, c.below, c.belowNothing}));
    }
}
