/*
 * Checks the list widget, mostly over rows from the database: what its columns and footers show,
 * which row is current as rows come and go, how the width is shared out, and how the list is
 * edited, printed and exported. The fixture makes numbered rows and holds the columns used for
 * texts, paper and spreadsheet. Tests that measure or click show the grid first, and handlers for
 * modal windows are set before the call that opens them.
 */
#include "ui/lists/grid.h"

#include "core/made_row.h"
#include "tests/support/hands.h"
#include "tests/support/report_paper.h"
#include "tests/support/test_database.h"
#include "ui/forms/money_edit.h"
#include "ui/templates/report_preview.h"

#include <QFileDialog>
#include <QHelpEvent>
#include <QLabel>
#include <QTableView>
#include <QToolTip>
#include <QtTest/QTest>

class GridTest : public DataModuleTest {
protected:
    Rows Dishes(int count)
    {
        // Row 1 has price 1.005, sold_out 1 and state 0; row 3 has 3.015, 1 and 2. The line break
        // in the remark has to become a space in its cell.
        return dm.db.Query(
            "select n as id, '菜品' || n as name, n * 1.005 as price, n as amount, n % 2 as sold_out, n - 1 as state, "
            "'a\nb' as remark from generate_series(1, $1) n",
            count);
    }
    // The price stands twice, rounded and in full, and the last column has no field but computes
    // its text from the row.
    const std::vector<Column> columns{
        {"名称", "name", PlainText{}, Footer::Count},
        {"单价", "price", Amount{}, Footer::Sum},
        {"数量", "price", Shortest{}, Footer::Sum},
        {"停售", "sold_out", CheckBox{}},
        {"状态", "state", Choice{"即起", "叫起"}},
        {"备注", "remark"},
        {"说明", "", Computed{[](const Row &row) { return row.Text("name") + "！"; }}},
    };
};

TEST_F(GridTest, ColumnsShowWhatTheirFieldsMean)
{
    const Rows rows = Dishes(3);
    const auto texts = [&](auto textOf) {
        QStringList all;
        for (const Column &column : columns) all << textOf(column);
        return all.join('|');
    };
    EXPECT_EQ(texts([&](const Column &column) { return column.Text(rows[0]); }),
              "菜品1|1.01|1.005|是|即起|a b|菜品1！");
    // State 2 lies past the two choices, so the number itself is shown.
    EXPECT_EQ(texts([&](const Column &column) { return column.Text(rows[2]); }), "菜品3|3.02|3.015|是|2|a b|菜品3！");
    // The sum is taken before rounding: 1.005 + 2.01 + 3.015 = 6.03, while the rounded cells 1.01,
    // 2.01 and 3.02 would add up to 6.04.
    EXPECT_EQ(texts([&](const Column &column) { return column.FooterText(rows); }), "合计：3|6.03|6.03||||");
}

TEST_F(GridTest, AColumnCanHideWhileItIsEmpty)
{
    Grid grid({{"名称", "name"}, {"停售", "sold_out", CheckBox{}}});
    grid.HideWhileEmpty({"sold_out"});
    grid.SetRows(Dishes(0));
    EXPECT_TRUE(grid.View().isColumnHidden(1));
    grid.SetRows(Dishes(1));
    EXPECT_FALSE(grid.View().isColumnHidden(1));
    EXPECT_GT(grid.View().columnWidth(1), 0);
    // A 0 in the only row counts as empty, just as having no rows does.
    grid.SetRows(dm.db.Query("select 1 as id, '菜品1' as name, 0 as sold_out"));
    EXPECT_TRUE(grid.View().isColumnHidden(1));
}

TEST_F(GridTest, TheChosenRowStaysChosen)
{
    Grid grid({{"编号", "id", Number{}}, {"名称", "name"}});
    const auto chosen = [&] { return grid.Current() ? grid.Current()->Text("name") : "-"; };
    EXPECT_EQ(chosen(), "-");
    grid.SetRows(Dishes(5));
    EXPECT_EQ(chosen(), "菜品1");
    grid.GoTo("4");
    // The rows now run from 9 down to 3, so 4 moves from fourth to sixth place and has to be found
    // again by its id.
    grid.SetRows(dm.db.Query("select n as id, '新' || n as name from generate_series(9, 3, -1) n"));
    EXPECT_EQ(chosen(), "新4");
    const auto showFrom = [&](int last) {
        grid.SetRows(dm.db.Query("select n as id, '新' || n as name from generate_series(9, $1, -1) n", last));
    };
    // Row 4 and the row after it, 3, both vanish, so the choice falls back to the one before, 5.
    grid.GoOnAfter([&] { showFrom(5); });
    EXPECT_EQ(chosen(), "新5") << "it was deleted, and the last but one";
    for (const char *occasion : {"gone", "read again", "with the focus"}) {
        // Without GoOnAfter a vanished row leaves no choice. The list is shown and given the focus
        // at the end of each round, so the later rounds read the rows while it is on screen.
        showFrom(6);
        EXPECT_EQ(chosen(), "-") << occasion << ": nobody takes its place";
        grid.show();
        grid.setFocus();
    }
    grid.GoTo("8");
    // Only rows 9 to 6 are left, so 4 isn't found, and the choice of 8 is given up rather than
    // kept.
    grid.GoTo("4");
    EXPECT_EQ(chosen(), "-") << "not shown";
    grid.SetRows({});
    EXPECT_EQ(chosen(), "-");
}

TEST_F(GridTest, TheRowThatTakesCommandsIsTheHighlightedOne)
{
    Grid grid({Column{"名称", "name"}});
    grid.SetRows(Dishes(3));
    grid.resize(300, 400);
    grid.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&grid));
    QTableView &table = grid.View();
    // The second point lies under the three rows. In a Qt table a click there, or one with Ctrl,
    // can clear the selection while the current row stays, and commands would then act on a row
    // that isn't highlighted.
    const QPoint second = table.visualRect(table.model()->index(1, 0)).center(), below(50, 300);
    for (const auto &[point, key] :
         {std::pair{second, Qt::NoModifier}, {below, Qt::NoModifier}, {second, Qt::ControlModifier}}) {
        QTest::mouseClick(table.viewport(), Qt::LeftButton, key, point);
        EXPECT_EQ(grid.Current()->Text("name"), "菜品2");
        EXPECT_TRUE(table.selectionModel()->isRowSelected(1)) << point.y() << ' ' << key;
    }
}

TEST_F(GridTest, EveryTextFitsUntilTheListIsTooNarrow)
{
    Grid grid({{"名称", "name"}, {"备注", "long"}});
    grid.SetRows(dm.db.Query("select 1 as id, '宫保鸡丁' as name, repeat('长', 20) as long"));
    grid.resize(1000, 300);
    grid.show();
    const auto &table = *grid.findChild<QTableView *>();
    EXPECT_EQ(table.columnWidth(0) + table.columnWidth(1), table.viewport()->width());
    const int name = table.fontMetrics().horizontalAdvance("宫保鸡丁") + 16;
    EXPECT_GT(table.columnWidth(0), name); // both share what is left over
    // Now too narrow for both texts: the twenty characters of the second column are cut so that
    // the name stays whole.
    grid.resize(260, 300);
    EXPECT_GE(table.columnWidth(0), name); // the longest gives way
    EXPECT_EQ(table.columnWidth(0) + table.columnWidth(1), table.viewport()->width());
}

TEST_F(GridTest, ColumnsFillTheListBeforeItsFirstRows)
{
    Grid grid({{"名称", "name"}, {"备注", "long"}});
    grid.resize(1000, 300);
    grid.show();
    EXPECT_EQ(grid.View().columnWidth(0) + grid.View().columnWidth(1), grid.View().viewport()->width());
}

TEST_F(GridTest, ALongNamePushesNoSumOutOfSight)
{
    Grid grid({{"菜品", "name"}, {"单位", "unit"}, {"单价", "price", Amount{}}, {"金额", "price", Amount{}}});
    grid.SetRows(dm.db.Query("select 1 as id, 12888 as price, '份' as unit, repeat('长', 30) as name"));
    grid.resize(310, 300);
    grid.show();
    const QTableView &table = grid.View();
    // The right edge of the last column meets that of the visible area, so the long name has given
    // way and nothing needs scrolling.
    EXPECT_EQ(table.columnViewportPosition(3) + table.columnWidth(3), table.viewport()->width());
}

TEST_F(GridTest, ANameThatIsCutIsToldByItsTip)
{
    Grid grid({{"单位", "unit"}, {"菜品", "name"}});
    const QString name = QString(30, u'长');
    grid.SetRows({MakeRow({{"id", 1}, {"unit", "份"}, {"name", name}})});
    grid.resize(200, 300);
    grid.show();
    const QTableView &table = grid.View();
    const auto tipOver = [&](int column) {
        const QPoint place = table.visualRect(table.model()->index(0, column)).center();
        QHelpEvent rest(QEvent::ToolTip, place, table.viewport()->mapToGlobal(place));
        QApplication::sendEvent(table.viewport(), &rest);
        return QToolTip::text();
    };
    EXPECT_EQ(tipOver(0), "");
    EXPECT_TRUE(tipOver(1).contains(name));
}

TEST_F(GridTest, APhoneNumberIsNeverCut)
{
    Grid grid({{"会员姓名", "name"}, {"移动电话", "phone"}, {"联系地址", "address"}, {"消费", "spent", Amount{}}});
    grid.SetRows(dm.db.Query("select 1 as id, '张先生' as name, '13800138000' as phone, repeat('长', 30) as address, "
                             "100 as spent"));
    const QTableView &table = grid.View();
    const int phone = table.fontMetrics().horizontalAdvance("13800138000") + 16;
    for (const int width : {800, 400, 300, 200}) {
        grid.resize(width, 300);
        grid.show();
        EXPECT_GE(table.columnWidth(1), phone) << width;
    }
}

TEST_F(GridTest, SumsDoNotRunIntoEachOther)
{
    Grid grid({{"甲", "cash", Amount{}, Footer::Sum}, {"乙", "cash", Amount{}, Footer::Sum}});
    grid.SetRows(dm.db.Query("select n as id, 999 as cash from generate_series(1, 30000) n"));
    // 999 times 30000 gives 29970000.00, far wider than any cell of 999.00, so widths taken from
    // the cells alone would let the two sums overlap. It is measured in bold, the wider case.
    QFont bold = grid.View().font();
    bold.setBold(true);
    grid.resize(100, 300);
    grid.show();
    EXPECT_GT(grid.View().columnWidth(1), QFontMetrics(bold).horizontalAdvance("29970000.00"));
}

TEST_F(GridTest, AnAmountInTheBoldRowIsWhole)
{
    const auto margins = [&](bool isBold) {
        Grid grid({{"价", "price", Amount{}}, {"名称", "name"}});
        if (isBold) grid.ShowCurrentBold();
        grid.SetRows(dm.db.Query("select 1 as id, 188888.88 as price, repeat('长', 40) as name"));
        grid.resize(300, 300);
        grid.show();
        QFont font = grid.View().font();
        font.setBold(isBold);
        // What is left beside the text must be equal in both fonts; a column measured in the
        // normal font would leave less beside bold digits.
        return grid.View().columnWidth(0) - QFontMetrics(font).horizontalAdvance("188888.88");
    };
    EXPECT_EQ(margins(true), margins(false));
}

TEST_F(GridTest, AmountsCanBeTypedOver)
{
    const auto dish = [](const QString &name, Money price) { return MakeRow({{"name", name}, {"price", price}}); };
    Grid grid({{"名称", "name"},
               {"单价", "price", Amount{}, Footer::Sum, "",
                [=](const Row &row, Money typed) { return dish(row.Text("name"), typed); }}},
              "name");
    grid.SetRows({dish("米饭", Money("2")), dish("啤酒", Money("8"))});
    // Hides 米饭, which makes 啤酒 the first visible row, the one clicked below. Hidden rows still
    // belong to AllRows.
    grid.SetFilter([](const Row &row) { return row.Text("name") != "米饭"; });
    grid.Add(dish("春卷", Money("16")));
    grid.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&grid));
    auto &table = *grid.findChild<QTableView *>();
    QTest::mouseClick(table.viewport(), Qt::LeftButton, {}, table.visualRect(table.model()->index(0, 1)).center());
    QTest::keyClicks(table.findChild<MoneyEdit *>(), "8.5");
    table.setFocus();
    const auto all = [&] {
        QStringList texts;
        for (const Row &row : grid.AllRows()) texts << row.Text("name") + row.Amount("price").Shortest();
        return texts.join(' ');
    };
    EXPECT_EQ(all(), "米饭2 啤酒8.5 春卷16"); // it counts as soon as one goes elsewhere
    // Only visible rows are summed: 8.5 + 16 = 24.50, without the 2 of the hidden row.
    EXPECT_EQ(grid.Columns()[1].FooterText(grid.GetRows()), "24.50");
    grid.RemoveCurrent();
    EXPECT_EQ(all(), "米饭2 春卷16");
    EXPECT_EQ(grid.Current()->Text("name"), "春卷");
}

TEST_F(GridTest, ALongListIsPrintedOnSeveralPages)
{
    Grid grid(columns);
    for (const auto &[rows, pages] : {std::pair(0, 1), std::pair(20, 1), std::pair(100, 4)}) {
        grid.SetRows(Dishes(rows));
        WhenShown<ReportPreview>([pages = pages](ReportPreview &preview) {
            EXPECT_EQ(preview.findChild<QLabel *>()->text(), "共" + QString::number(pages) + "页");
            SavePicture(preview, "list_preview_" + QString::number(pages));
            Press(preview, Qt::Key_Escape);
        });
        printgrid(grid, "菜品列表");
    }
}

TEST_F(GridTest, AWholeListIsOnThePaper)
{
    Grid grid(columns);
    grid.SetRows(Dishes(100));
    const QString path = folder.filePath("list");
    ExpectBox("数据导出成功！");
    WhenShown<ReportPreview>([&](ReportPreview &preview) {
        // Set from within the preview, since F4 there is what opens the file dialog; after that,
        // Escape closes the preview and lets printgrid return.
        WhenShown<QFileDialog>([&](QFileDialog &dialog) {
            dialog.findChild<QLineEdit *>()->setText(path);
            Press(dialog, Qt::Key_Return);
        });
        Press(preview, Qt::Key_F4);
        Press(preview, Qt::Key_Escape);
    });
    printgrid(grid, "菜品列表");
    const QString text = TextOfPdf(path + ".pdf");
    EXPECT_EQ(text.count("菜品列表"), 1);
    // The form feeds count the pages, so the column heads must be there once a page, but the title
    // once in all.
    EXPECT_EQ(text.count("名称 单价"), text.count('\f'));
    // The space after the number keeps 菜品1 from matching 菜品10, and leaves out the last column,
    // where 菜品1！ stands.
    for (int line = 1; line <= 100; ++line) EXPECT_EQ(text.count("菜品" + QString::number(line) + " "), 1) << line;
    EXPECT_TRUE(text.contains("合计：100")) << text.toStdString();
}

TEST_F(GridTest, CopyingFromAnEmptyListDoesNothing)
{
    Grid grid(columns);
    grid.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&grid));
    grid.View().setFocus();
    Press(grid, Qt::Key_C, Qt::ControlModifier);
    EXPECT_FALSE(grid.Current());
}

TEST_F(GridTest, AListBecomesASpreadsheet)
{
    Grid grid(columns);
    grid.SetRows(Dishes(3));
    const auto exportAs = [&](const QString &name) {
        WhenShown<QFileDialog>([=](QFileDialog &dialog) {
            dialog.findChild<QLineEdit *>()->setText(name);
            Press(dialog, Qt::Key_Return);
        });
        ExportGridToXls(grid, "菜品");
    };
    ExpectBox("数据导出成功！");
    exportAs(folder.filePath("菜品.xls"));
    EXPECT_TRUE(QFile::exists(folder.filePath("菜品.xls.xls"))); // the ending is always added

    // After No the export ends without a further box, so no success message is expected.
    ExpectBox("文件[菜品.xls.xls]已经存在，确定要覆盖吗？", Answer::No);
    exportAs(folder.filePath("菜品.xls"));

    // A folder now stands where the file should go. It can't be written as a file, so the export
    // fails even when overwriting is agreed to.
    QDir(folder.path()).mkdir("菜单.xls");
    ExpectBox("文件[菜单.xls]已经存在，确定要覆盖吗？");
    ExpectBox("数据导出失败！");
    exportAs(folder.filePath("菜单"));
}

TEST_F(GridTest, TheChosenRowStaysInSightWhenTheListGrows)
{
    Grid grid({{"编号", "id", Number{}}, {"名称", "name"}});
    grid.resize(400, 300);
    grid.show();
    // The only row becomes the chosen one. Among the forty rows that follow, id 36 is the 36th,
    // below what a list 300 pixels high shows unless it scrolls there. Events are processed each
    // time so that delayed layout and scrolling are done before the check.
    grid.SetRows(dm.db.Query("select 36 as id, '菜品36' as name"));
    QApplication::processEvents();
    grid.SetRows(Dishes(40));
    QApplication::processEvents();
    EXPECT_TRUE(grid.View().viewport()->rect().contains(grid.View().visualRect(grid.View().currentIndex())));
}
