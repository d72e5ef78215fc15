#include "screens/front/notes/rtf_reader.h"
#include "screens/front/notes/rtf_writer.h"
#include "screens/front/notes/tfnote.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"

#include <QTextBlock>
#include <QTextEdit>

namespace {

// "text/font/size/colour/styles" for each run.
std::string Runs(const QTextDocument &document)
{
    QStringList runs;
    for (QTextBlock block = document.begin(); block.isValid(); block = block.next())
        for (auto run = block.begin(); !run.atEnd(); ++run) {
            const QTextCharFormat format = run.fragment().charFormat();
            const QFont font = format.font();
            runs << QStringList{run.fragment().text(), font.family(), QString::number(font.pointSizeF()),
                                format.foreground().color().name(),
                                QString(font.bold() ? "b" : "") + (font.italic() ? "i" : "") +
                                    (font.underline() ? "u" : "")}
                        .join('/');
        }
    return runs.join(' ').toStdString();
}

class NotesTest : public DataModuleTest {
protected:
    static QTextEdit &Editor(tfnote &pad) { return *pad.findChild<QTextEdit *>(); }
    QString Saved()
    {
        QTextDocument document;
        return file.open(QIODevice::ReadOnly) && ReadRtf(Taken(), document) ? document.toPlainText() : "unreadable";
    }
    QByteArray Taken()
    {
        const QByteArray bytes = file.readAll();
        file.close();
        return bytes;
    }

    QFile file{folder.filePath("tempbook.rtf")};
};

} // namespace

TEST(Rtf, ReadsWhatOtherProgramsWriteAndKeepsIt)
{
    const QByteArray foreign =
        R"({\rtf1\ansi\ansicpg936{\fonttbl{\f0\fnil\fcharset134 \'cb\'ce\'cc\'e5;}{\f1{\*\panose 0202}Arial;}})"
        R"({\colortbl ;\red255\green0\blue0;}{\*\generator X;}{\stylesheet{\s0 Normal;}}\pard\f0\fs18 \'b2\'cb)"
        R"({\b\i\ul\cf1\u40857\'3f\u-24679?}\f1\fs21 a\{\\\}\par\par\uc0\u-10179 \u-8704 \tab z\par})";
    const std::string runs =
        "菜/宋体/9/#000000/ 龙龙/宋体/9/#ff0000/biu a{\\}/Arial/10.5/#000000/ 😀\tz/Arial/10.5/#000000/";
    QTextDocument read, again;
    ASSERT_TRUE(ReadRtf(foreign, read));
    EXPECT_EQ(Runs(read), runs);
    EXPECT_EQ(read.blockCount(), 3);
    ASSERT_TRUE(ReadRtf(WriteRtf(read), again));
    EXPECT_EQ(Runs(again), runs);
    EXPECT_EQ(again.toPlainText(), read.toPlainText());

    for (qsizetype size = 0; size < foreign.size(); ++size) {
        QTextDocument cut;
        EXPECT_FALSE(ReadRtf(foreign.left(size), cut)) << size;
    }
}

TEST_F(NotesTest, EveryChangeIsSavedWithItsFormat)
{
    WhenShown<tfnote>([&](tfnote &pad) {
        QTest::keyClicks(&Editor(pad), "a");
        EXPECT_EQ(Saved(), "a");
        Type(pad, "大小：", "16");
        Type(pad, "颜色：", "红色");
        Click(pad, "bold");
        QTest::keyClicks(&Editor(pad), "b");
        SavePicture(pad, "notes");
        Press(pad, Qt::Key_Escape);
    });
    ShowNotes();
    WhenShown<tfnote>([&](tfnote &pad) {
        QTest::keyClicks(&Editor(pad), "c");
        EXPECT_EQ(Runs(*Editor(pad).document()), "a/宋体/9/#000000/ b/宋体/16/#ff0000/b c/宋体/16/#ff0000/");
        ClickInMenu(*Editor(pad).viewport(), "插入日期");
        EXPECT_EQ(Saved(), "abc\n" + QDate::currentDate().toString(Qt::ISODate));
        Press(pad, Qt::Key_Escape);
    });
    ShowNotes();
    EXPECT_EQ(Settings("sysini.ini").Text("fonts", "color"), "clRed");
}

TEST_F(NotesTest, FindingGoesOnAndBeginsAgain)
{
    WhenShown<tfnote>([&](tfnote &pad) {
        Editor(pad).setPlainText("订鱼\n退鱼");
        Type(pad, "请输入要查找的信息：", " 鱼 ");
        ExpectBox("没有您要找的字符！");
        QList<int> places;
        for (const Qt::Key key : {Qt::Key_Return, Qt::Key_F5, Qt::Key_F5, Qt::Key_F5}) {
            Press(pad, key);
            places << Editor(pad).textCursor().selectionStart();
        }
        EXPECT_EQ(places, (QList{1, 4, 4, 1}));
        Press(pad, Qt::Key_Escape);
    });
    ShowNotes();
}

TEST_F(NotesTest, NotesThatCannotBeReadAreLeftAlone)
{
    ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write("{\\rtf1 half"));
    file.close();
    EXPECT_THROW(ShowNotes(), Error);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(Taken(), "{\\rtf1 half");
}
