/*
 * Opens the report screens from the board of cards and on their own, and compares their totals,
 * filters, export and scrolling with known history. The fixture keeps one board open on a single
 * day, 2024-03-31, and the card tests click on it. Tests that build a ReportScreen themselves set
 * its days where these matter. Dialogs and message boxes are announced before the click that
 * brings them up.
 */
#include "frontdesk/reports/tfsummary.h"

#include "frontdesk/reports/hub_entries.h"
#include "frontdesk/reports/period_screens.h"
#include "frontdesk/reports/staff_screens.h"
#include "frontdesk/reports/takings_screens.h"
#include "frontdesk/reports/tfconsume_all.h"
#include "rules/accounts/shift_handover.h"
#include "tests/rules/reports/history_test.h"
#include "tests/support/hands.h"
#include "tests/support/mouse.h"
#include "ui/templates/report_preview.h"

#include <QDateTimeEdit>
#include <QFileDialog>
#include <QScrollBar>
#include <QStringEncoder>
#include <QTableView>

namespace {

// "合计：2 150.00": what stands under the list.
std::string Sums(const Grid &grid)
{
    QStringList texts;
    // Columns without a footer leave only blanks, which simplified() folds together. The text
    // therefore shows the order of the sums but not their columns.
    for (const Column &column : grid.Columns()) texts << column.FooterText(grid.GetRows());
    return texts.join(' ').simplified().toStdString();
}

} // namespace

class BusinessQueryTest : public HistoryTest {
protected:
    BusinessQueryTest()
    {
        hub.show();
        Type(hub, "查询时间：", "2024-03-31 15:00"); // only the days count
        Type(hub, "至", "2024-03-31 16:00");
    }

    tfsummary hub;
};

TEST_F(BusinessQueryTest, EachCardOpensItsReportOnTheDaysOfTheBoard)
{
    // The handover has to come before the cards are opened, as the shift report below expects one
    // row.
    Shift shift = ShiftHandover(dm).ComputeShiftTakings(QDateTime({2024, 3, 31}, {22, 0}));
    prompts.Expect("确定要进行交班操作吗？");
    ShiftHandover(dm).HandOver(shift, [](const QString &) { return true; });
    SavePicture(hub, "summary");

    // The second pair stays null for reports where only the first tab is checked.
    struct Case {
        const char *card, *footer;
        const char *secondTab = nullptr, *secondFooter = nullptr;
    };
    // Several footers can be checked by hand. For dish costs, 295.60 less 141.60 leaves 154.00;
    // for table use, 95.60 is 19.12 for each of 5 and 47.80 for each of 2.
    for (const Case &c : {
             Case{"按天对项目进行分类分析", "合计：4 295.60 295.60 68.00 38.00 363.60 38.00"},
             Case{"按月对项目分类进行分析", "合计：1"},
             Case{"指定月份、时段营业分析", "合计：0 0 0.00 0.00 0.00 0.00 0.00", "月营业走势",
                  "合计：0 0 0.00 0.00 0.00 0.00 0.00"},
             Case{"各方式收款的汇总与明细", "合计：2 4 238.00", "收款明细", "合计：4 238.00"},
             Case{"操作员交接班记录及金额",
                  "合计：1 728.00 728.00 0.00 0.00 0.00 658.00 0.00 100.00 0.00 0.00 0.00 200.00 20.00"},
             Case{"菜品销售排名分析", "合计：5 8.00 322.00 26.40 295.60"},
             Case{"按分类查看消费明细", "合计：3 4.00 119.60"},
             Case{"消费菜品成本统计", "合计：5 8.00 295.60 141.60 154.00"},
             Case{"物料消耗情况统计", "合计：6 7.40 0.50 6.90"},
             Case{"正在消费的餐台情况统计", "合计：2 4 24.00 20.00"},
             Case{"在店、离店宾客消费明细", "合计：3 4.00 119.60"},
             Case{"餐台使用情况分析", "合计：2 2 5 95.60 19.12 47.80"},
             Case{"特价菜品的汇总、明细", "合计：1 1.00", "菜品消费明细", "合计：1 1.00 58.00"},
             Case{"退回菜品的汇总、明细", "合计：1 1.00", "宾客退菜明细", "合计：1"},
             Case{"赠送菜品的汇总、明细", "合计：1 2.00", "菜品赠送明细", "合计：1 2.00 16.00"},
             Case{"服务生值台收款情况", "合计：3 4 547.64"},
             Case{"计算员工提成汇总、明细", "合计：3 7.60 15.00 22.60 0.00 15.00 15.00 7.60 0.00 7.60"},
         }) {
        SCOPED_TRACE(c.card);
        WhenShown<ReportScreen>([&](ReportScreen &screen) {
            // Opening a card must not run the query; rows come only with 查询.
            EXPECT_TRUE(screen.GetGrid().GetRows().empty());
            Click(screen, "查询");
            EXPECT_EQ(Sums(screen.GetGrid()), c.footer);
            SavePicture(screen, screen.windowTitle());
            if (c.secondTab) {
                Click(screen, c.secondTab);
                // The second tab needs a query of its own, and GetGrid() then returns that tab's
                // list.
                Click(screen, "查询");
                EXPECT_EQ(Sums(screen.GetGrid()), c.secondFooter);
                SavePicture(screen, c.secondTab);
            }
            Click(screen, "退出");
        });
        Click(hub, c.card);
    }

    // This card opens a form of labels instead of a list, so it stands outside the table and its
    // figures are found by object name.
    WhenShown<tfconsume_all>([](tfconsume_all &totals) {
        Click(totals, "查询");
        const auto shown = [&](const char *figure) { return totals.findChild<QLabel *>(figure)->text(); };
        EXPECT_EQ(QStringList({shown("xfzje"), shown("hyczje"), shown("bkrs")}),
                  QStringList({"517.60元", "0.00元", "11位"}));
        SavePicture(totals, "营业综合分析");
        Press(totals, Qt::Key_Escape);
    });
    Click(hub, "指定时间段内营业汇总");
}

TEST_F(BusinessQueryTest, UntilFourInTheMorningItBeginsWithTheEvening)
{
    dm.db.Execute("delete from c_jcsd");
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_kssj) values ('1', '全天', '15:10')"); // typed just then
    const QDate evening = Today().addDays(1), next = evening.addDays(1);
    for (const auto &[time, first] : {std::pair{QTime(3, 59), evening}, {QTime(4, 0, 1), next}}) {
        // secsTo drops fractions of a second, so the clock can land slightly before the time aimed
        // at. The extra second in 4:00:01 keeps the second case past four.
        const std::chrono::seconds ahead(Now().secsTo(QDateTime(next, time)));
        HouseClock::PutForward(ahead);
        tfsummary board;
        // Set back at once, since the clock is shared. The board has to take its days while it is
        // being built.
        HouseClock::PutForward(-ahead);
        const auto day = [&](const char *picker) { return board.findChild<QDateTimeEdit *>(picker)->date(); };
        EXPECT_EQ(day("DateTimePicker1"), first);
        EXPECT_EQ(day("DateTimePicker2"), next);
    }
}

TEST_F(BusinessQueryTest, WithoutItsRightNoCardOpens)
{
    dm.login.OperatorRightsGroup = "none";
    // Walks the board's own entries, so a new card is covered without a change here. The message
    // names the right, while the click goes by the card's description.
    for (const HubGroup &group : HubGroups())
        for (const HubEntry &entry : group.entries) {
            prompts.Expect("当前操作员不具备[" + entry.right.caption + "]的操作权限！");
            Click(hub, entry.description);
        }
}

TEST_F(BusinessQueryTest, ReceiptsAreNarrowedByKindAndCashier)
{
    ReportScreen screen(tfconsume_receivemoneyinfo(dm));
    screen.SetDays({{2024, 3, 1}, {2024, 3, 31}});
    screen.show();
    // Nobody clicks 查询 in this test: a change of filter has to refresh the list by itself.
    const auto summary = [&] { return Shown(screen.GetGrid().GetRows(), "mc cs je czy"); };
    Type(screen, "收款类型：", "会员储值");
    EXPECT_EQ(summary(), "现金 1 500 所有收款人");
    Type(screen, "收款类型：", "宾客押金");
    EXPECT_EQ(summary(), "现金 2 70 所有收款人");
    Type(screen, "收款类型：", "结账收款");
    Type(screen, "收款人：", "admin");
    EXPECT_EQ(summary(), "现金 2 118 admin; 银行卡 1 100 admin");
    // Choosing a row of the summary fills the detail list with the payments behind it.
    ClickCell(screen.GetGrid(), "银行卡");
    EXPECT_EQ(Shown(screen.Page().DetailGrid().GetRows(), "fkje bz"), "100 尾号1234");
    Type(screen, "收款人：", "小张");
    EXPECT_EQ(summary(), "");
}

TEST_F(BusinessQueryTest, CommissionsNeedAPlan)
{
    // With no plan left there is nothing to choose, so the query must stop with a message and put
    // the focus on the plan filter.
    db.Execute("delete from c_tcfa");
    ReportScreen screen(tfconsume_commisioninfo(db));
    screen.show();
    ExpectBox("请先选择一个提成方案，以便进行计算！");
    Click(screen, "查询");
    EXPECT_EQ(screen.focusWidget(), &screen.Page().Filters().Choice(1));
}

TEST_F(BusinessQueryTest, CaptionsFollowTheChoiceAndHeadingsGoIntoTheSheet)
{
    ReportScreen screen(tfconsume_dayinfo(db));
    screen.SetDays({{2024, 3, 31}, {2024, 4, 30}});
    screen.show();
    Type(screen, "统计方式：", "按项目统计");
    // Narrows the list to 红烧肉; the sheet must hold what is shown, so 宫保鸡丁 may not appear in it.
    Type(screen, "输入项目信息查找：", "hsr");
    Press(screen, Qt::Key_Return);

    WhenShown<QFileDialog>([this](QFileDialog &dialog) {
        // The name is given without an ending, and the export has to add .xls.
        dialog.findChild<QLineEdit *>()->setText(folder.filePath("day"));
        Press(dialog, Qt::Key_Return);
    });
    ExpectBox("数据导出成功！");
    Click(screen, "导出");
    QFile file(folder.filePath("day.xls"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    // Looks for the text among the raw bytes of the sheet, where it is stored as UTF-16LE, so no
    // spreadsheet reader is needed.
    const auto has = [sheet = file.readAll()](const QString &text) {
        const QByteArray stored = QStringEncoder(QStringEncoder::Utf16LE)(text);
        return sheet.contains(stored);
    };
    for (const char *text : {"本月初至今累计", "项目名称", "红烧肉", "合计：1"}) EXPECT_TRUE(has(text)) << text;
    EXPECT_FALSE(has("宫保鸡丁"));

    WhenShown<ReportPreview>([](ReportPreview &preview) {
        SavePicture(preview, "day_analysis_on_paper");
        Press(preview, Qt::Key_Escape);
    });
    Click(screen, "打印");
}

TEST_F(BusinessQueryTest, TheDaysOfTheMonthAnalysisStayInSight)
{
    // 51 days, from January 1 to February 20: more rows than the small window can show, so that
    // Page Down has somewhere to go.
    db.Execute("insert into c_bkjz (bkjz_bh, bkjz_jzrq) select n, date '2024-01-01' + n from generate_series(0, 50) n");
    ReportScreen screen(tfconsume_monthinfo(db));
    screen.SetDays({{2024, 1, 1}, {2024, 3, 31}});
    screen.resize(800, 600);
    screen.show();
    Click(screen, "查询");
    Grid &grid = screen.GetGrid();
    QTableView &list = grid.View();
    // Settles the current row before the first picture, so that both pictures show the same
    // highlight.
    ClickAt(*list.viewport(), {20, 80});
    // As wide as the first two columns, measured from the left edge of the view and not from the
    // scrolled contents.
    const QRect band(0, 0, list.columnWidth(0) + list.columnWidth(1), list.height() / 2);
    const auto left = [&] { return list.grab(band).toImage(); };
    const QImage atFirst = left();

    list.horizontalScrollBar()->setValue(333);
    // The bar limits 333 to its own maximum. If that were 0, nothing would move and the comparison
    // below would prove nothing.
    ASSERT_GT(list.horizontalScrollBar()->value(), 0);
    EXPECT_EQ(left(), atFirst);
    SavePicture(screen, "month_analysis_scrolled");

    Press(screen, Qt::Key_PageDown);
    Press(screen, Qt::Key_PageDown);
    EXPECT_GT(list.rowAt(0), 0);
    // The columns that stay in sight are a second table inside the first. Its top row must match
    // after scrolling down, or days would stand beside the wrong figures.
    EXPECT_EQ(list.findChild<QTableView *>()->rowAt(0), list.rowAt(0));
}
