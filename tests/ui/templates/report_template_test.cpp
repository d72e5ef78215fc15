/*
 * Runs the report path end to end: a template file is loaded, filled, printed to text or PDF,
 * previewed, edited in the designer and saved again. The fixture writes a small receipt template
 * into its folder, and the tests overwrite or remove that file to set up their case, so it is the
 * state that the steps of a test share. Dialogs block in exec(), so each handler or expected box
 * is set up before the key or click that opens it.
 */
#include "tests/support/hands.h"
#include "tests/support/network_printer.h"
#include "tests/support/print_service.h"
#include "tests/support/report_paper.h"
#include "tests/support/small_disk.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/templates/filled_report.h"
#include "ui/templates/report_designer.h"
#include "ui/templates/report_preview.h"
#include "ui/templates/template_edit.h"

#include <QDir>
#include <QPrintDialog>
#include <QPrinter>
#include <QTest>
#include <QTreeWidget>

namespace {

// [标题] is split by a bold tag and must still be found. [未知] and [赠] get no value from the fixture
// and are printed as they stand. [操作员] is in the row for the lines and in the closing row, so a
// mix-up of the two sources shows.
const QByteArray slip = "<html><body><p>[标<b>题]</b> [未知]</p><table width=\"100%\">"
                        "<thead><tr><td width=\"60%\">[赠]名称</td><td width=\"40%\">经手</td></tr></thead>"
                        "<tr><td>[名称]</td><td align=\"right\">[操作员]</td></tr>"
                        "<tr><td>开单</td><td>[操作员]</td></tr></table></body></html>";

class ReportTemplateTest : public DataModuleTest {
protected:
    ReportTemplateTest() : DataModuleTest(TestDatabase::Empty)
    {
        // QFile makes no directories, so this one must be there before the first Write. The member
        // path is already set here, because members are initialised before the constructor's body
        // runs.
        QDir(folder.path()).mkdir("report");
        Write("paper 80 x 0 margins 4 3 4 8\n" + slip);
    }

    // Replaces the whole file; it is closed when the QFile goes, so the next load sees all bytes.
    // A failed ASSERT leaves only this function, not the test that called it.
    void Write(const QByteArray &bytes)
    {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
    }
    // 操作员 stands in both places with different values: 小张 for the report, 小李 for its lines.
    // WithLines(0) gives the report's values alone.
    static ReportData WithLines(int count)
    {
        ReportData data{"slip.rgf", {{"标题", "寄存单"}, {"操作员", "小张"}}};
        for (int line = 1; line <= count; ++line)
            data.lines.push_back({{"名称", "白酒" + QString::number(line)}, {"操作员", "小李"}});
        return data;
    }
    static std::string Printed(const ReportData &data)
    {
        return PrintedText(data, testing::UnitTest::GetInstance()->current_test_info()->name()).toStdString();
    }

    const QString path = folder.path() + "/report/slip.rgf";
};

// Finds the first occurrence from the top. Without a match the cursor has no selection, and the
// expectation names the text that was sought.
void Select(ReportDesigner &designer, const QString &text)
{
    auto *edit = designer.findChild<TemplateEdit *>();
    edit->setTextCursor(edit->document()->find(text));
    EXPECT_TRUE(edit->textCursor().hasSelection()) << text.toStdString();
}

// The names are nested in the tree, hence the recursive search. The item's rectangle is in
// viewport coordinates, so the clicks go to the viewport and not to the tree.
void DoubleClickName(ReportDesigner &designer, const QString &name)
{
    auto *names = designer.findChild<QTreeWidget *>();
    const QPoint place = names->visualItemRect(names->findItems(name, Qt::MatchRecursive).first()).center();
    QTest::mouseClick(names->viewport(), Qt::LeftButton, {}, place);
    QTest::mouseDClick(names->viewport(), Qt::LeftButton, {}, place);
}

} // namespace

TEST_F(ReportTemplateTest, ValuesArePlainTextAndAreFilledInOnce)
{
    ReportData data = WithLines(2);
    data.values["标题"] = "<b>A&amp;B</b>";
    data.lines[0]["名称"] = "[操作员]\n酒";
    // The markup in the title comes out literally. The [操作员] inside a line's name isn't filled in
    // a second time, and the line break in that name puts 酒 below, after the operator in the next
    // cell.
    EXPECT_EQ(Printed(data), "<b>A&amp;B</b> [未知]\n[赠]名称 经手\n[操作员] 小李\n酒\n白酒2 小李\n开单 小张\n\f");
}

TEST_F(ReportTemplateTest, WithoutLinesTheirRowIsLeftOut)
{
    Write("paper 80 x 0 margins 4 3 4 8\n" + QByteArray(slip).replace("[赠]", ""));
    // Only the row for the lines goes; the closing row stays and takes 小张 from the report's own
    // values.
    EXPECT_EQ(Printed(WithLines(0)), "寄存单 [未知]\n名称 经手\n开单 小张\n\f");
}

TEST_F(ReportTemplateTest, RollGrowsAndSheetsRepeatTheHeadings)
{
    // Height 0 means a roll: a hundred lines still make a single page, and each page ends with one
    // form feed.
    EXPECT_EQ(QString::fromStdString(Printed(WithLines(100))).count('\f'), 1);

    Write("paper 210 x 297 margins 15 15 15 15\n" + slip);
    const QString text = QString::fromStdString(Printed(WithLines(100)));
    EXPECT_GE(text.count('\f'), 2);
    EXPECT_EQ(text.count("名称 经手"), text.count('\f'));
    // The blank after the number keeps 白酒1 from matching 白酒10 and 白酒100 too. A count of 1 shows
    // that no line is lost or doubled at a page break.
    for (int line = 1; line <= 100; ++line) EXPECT_EQ(text.count("白酒" + QString::number(line) + " "), 1) << line;
}

TEST_F(ReportTemplateTest, MissingOrDamagedOneIsNamed)
{
    // In order: an empty file, no paper line, two margins of 40 on paper 80 wide, an absurd width,
    // HTML cut off inside the opening table tag, and bytes that aren't valid UTF-8.
    for (const QByteArray &bytes :
         {QByteArray(), slip, "paper 80 x 0 margins 40 3 40 8\n" + slip, "paper 99999 x 0 margins 4 3 4 8\n" + slip,
          "paper 80 x 0 margins 4 3 4 8\n" + slip.left(60), "paper 80 x 0 margins 4 3 4 8\n\xB2\xE2" + slip}) {
        Write(bytes);
        ExpectBox("报表模板[slip.rgf]已经损坏，不能打印！");
        EXPECT_FALSE(BoxPrompts().ShowReport(WithLines(1), ReportOutput::Preview));
    }
    QFile::remove(path);
    ExpectBox("报表模板[slip.rgf]不存在，不能打印！");
    EXPECT_FALSE(BoxPrompts().ShowReport(WithLines(1), ReportOutput::Print));
}

TEST_F(ReportTemplateTest, PreviewPrintsThroughThePrintService)
{
    PrintService service;
    NetworkPrinter printer;
    service.AddQueue("office", "socket://127.0.0.1:" + QString::number(printer.Port()));
    WhenShown<ReportPreview>([](ReportPreview &preview) {
        SavePicture(preview, "report_preview");
        // Set up before F5 is pressed below, since that key opens the print dialog from within the
        // preview.
        WhenShown<QPrintDialog>([](QPrintDialog &choice) {
            QTest::qWait(50);
            EXPECT_FALSE(choice.findChild<QWidget *>("properties")->isVisible());
            SavePicture(choice, "print_dialog");
            const QRect room = choice.screen()->availableGeometry();
            // Puts the top left corner in the middle of the screen, so the dialog has to move or
            // shrink to stay in sight once its options unfold.
            choice.move(room.center());
            Click(choice, "选项(&O) >>");
            QTest::qWait(50);
            SavePicture(choice, "print_options");
            EXPECT_TRUE(room.contains(choice.frameGeometry()));
            choice.accept();
        });
        Press(preview, Qt::Key_F5);
    });
    EXPECT_TRUE(BoxPrompts().ShowReport(WithLines(1), ReportOutput::Preview));

    // The printed PDF replaces the template under the same path, which is fine only because
    // nothing loads the template afterwards.
    Write(printer.NextDocument());
    EXPECT_EQ(TextOfPdf(path).toStdString(), "寄存单 [未知]\n[赠]名称 经手\n白酒1 小李\n开单 小张\n\f");
}

TEST_F(ReportTemplateTest, AFullDiskKeepsNoHalfPdf)
{
    const FilledReport report(ReportTemplate::Load("slip.rgf"), WithLines(1));
    const QString pdf = path + ".pdf";
    // Saved once with enough room to learn the full size; half of that then makes the second
    // attempt fail midway. The first file must go, or the last check would find it.
    report.SavePdf(pdf);
    const qint64 whole = QFileInfo(pdf).size();
    QFile::remove(pdf);
    {
        const SmallDisk disk(whole / 2);
        EXPECT_THROW(report.SavePdf(pdf), Error);
    }
    EXPECT_FALSE(QFile::exists(pdf));
}

TEST_F(ReportTemplateTest, OwnerChangesTextColumnsAndPaper)
{
    ReportData data = WithLines(2);
    // Gives the lines a value that the template doesn't use yet, for the designer to offer by
    // name.
    for (ReportData::Values &line : data.lines) line["数量"] = "7";
    WhenShown<ReportDesigner>([](ReportDesigner &designer) {
        Select(designer, "[未知]");
        QTest::keyClicks(designer.focusWidget(), "No.1");
        // The cursor is still in the paragraph above the table after the typing, so there is no
        // column to delete.
        ExpectBox("请先把光标放到表格中！");
        Click(designer, "删除列");
        Select(designer, "经手");
        Click(designer, "删除列");
        // The cell picked here decides where the new column goes and in which row the name lands:
        // [数量] ends up beside [名称], and 白酒1 is printed with 7.
        Select(designer, "[名称]");
        Click(designer, "插入列");
        DoubleClickName(designer, "数量");
        Type(designer, "纸张：", "A5");
        SavePicture(designer, "report_designer");
        Press(designer, Qt::Key_F5);
    });
    ReportDesigner(data).exec();

    EXPECT_EQ(ReportTemplate::Load("slip.rgf").paper.size, QSizeF(148, 210));
    EXPECT_EQ(Printed(data), "寄存单 No.1\n[赠]名称\n白酒1 7\n白酒2 7\n开单\n\f");
    // The log names only the texts that differ. Deleting the column removed 经手 and both [操作员], so
    // the latter is listed twice.
    EXPECT_EQ(
        Value("select xtrz_nr from c_xtrz").toStdString(),
        "slip.rgf，内容：原[标题] [未知]、经手、[操作员]、[操作员]，现[标题] No.1、[数量]，纸张：原80毫米小票，现A5，"
        "宽度：原80.0，现148.0，高度：原卷纸，现210.0");
}

TEST_F(ReportTemplateTest, RefusedOrCancelledEditLeavesTheFile)
{
    WhenShown<ReportDesigner>([](ReportDesigner &designer) {
        // 70 on the left and 4 on the right leave 6 of 80, which the designer refuses; it stays
        // open with the change unsaved.
        Type(designer, "左边距：", "70");
        ExpectBox("纸张太小或边距太大，请检查！");
        Press(designer, Qt::Key_F5);
        // The first Escape is answered with Cancel and must keep the designer open; the second one
        // lets it close, so exec() below returns.
        ExpectBox("打印格式已经修改，尚未保存。<br>确定要放弃修改吗？", Answer::Cancel);
        Press(designer, Qt::Key_Escape);
        EXPECT_TRUE(designer.isVisible());
        ExpectBox("打印格式已经修改，尚未保存。<br>确定要放弃修改吗？");
        Press(designer, Qt::Key_Escape);
    });
    ReportDesigner(WithLines(1)).exec();

    const ReportTemplate stored = ReportTemplate::Load("slip.rgf");
    EXPECT_EQ(stored.paper.margins.left(), 4);
    EXPECT_EQ(stored.html, slip);
}

// Whatever the owner doesn't touch looks afterwards as it was shipped.
TEST_F(ReportTemplateTest, ShippedOnesComeThroughTheDesignerUnchanged)
{
    // Removes the fixture's own slip, so the folder holds just the shipped templates.
    QFile::remove(path);
    UseShippedTemplates();
    const QStringList names = QDir(folder.path() + "/report").entryList(QDir::Files);
    // With an empty folder the loop would check nothing and still pass.
    EXPECT_FALSE(names.isEmpty());
    for (const QString &name : names) {
        // No values, so the placeholders themselves are printed and compared. The one empty line
        // keeps the row for the lines, which would be left out otherwise.
        const ReportData unfilled{name, {}, {{}}};
        const std::string before = PrintedText(unfilled, name + "-shipped").toStdString();
        WhenShown<ReportDesigner>([&](ReportDesigner &designer) {
            SavePicture(designer, name);
            Press(designer, Qt::Key_F5);
        });
        ReportDesigner(unfilled).exec();
        EXPECT_EQ(PrintedText(unfilled, name + "-saved").toStdString(), before) << name.toStdString();
    }
}
