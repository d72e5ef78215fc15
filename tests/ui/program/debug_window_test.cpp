/*
 * Checks the debug log in two places: the window that keys open and save, and the writer that puts
 * entries into a list widget and a file. Both tests work in a temporary folder and read the file
 * back at the end. In the first, the TBaseDebug has to be gone before that, as its closing entry
 * is among those expected.
 */
#include "ui/program/debug_window.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/settings.h"
#include "tests/support/hands.h"

#include <QDir>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QTemporaryDir>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <thread>

// Searches the top-level windows by title, as the test has no other hold on it; null if there is
// none.
static QWidget *DebugWindow()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (window->windowTitle() == "Debug") return window;
    return nullptr;
}

TEST(DebugWindow, KeysShowItAndSaveTheLog)
{
    const QTemporaryDir folder;
    SetProgramFolder(folder.path());
    QWidget main;
    main.show();
    {
        const TBaseDebug debug("餐饮前台营业");
        // The window exists, hidden, as soon as the TBaseDebug does.
        QWidget &window = *DebugWindow();
        EXPECT_FALSE(window.isVisible());
        // The key goes to another window of the program and still has to reach the log window.
        Press(main, Qt::Key_O, Qt::AltModifier);
        EXPECT_TRUE(window.isVisible());
        // Logs from a second thread. After the join, qWait runs the event loop of this one, so
        // that the entry can arrive in the text field.
        std::thread([] { DebugLog("打印机[后厨]打不开"); }).join();
        QTest::qWait(10);
        SavePicture(window, "debug_window");
        EXPECT_TRUE(window.findChild<QPlainTextEdit *>()->toPlainText().contains("打印机[后厨]打不开"));
        Press(main, Qt::Key_O, Qt::AltModifier);
        EXPECT_FALSE(window.isVisible());
        // Switches saving on near the end, yet the file must also hold what was logged earlier,
        // from the start of the program on.
        Press(main, Qt::Key_P, Qt::AltModifier);
    }
    const QStringList files = QDir(folder.filePath("DebugLog")).entryList(QDir::Files);
    ASSERT_EQ(files.size(), 1);
    EXPECT_TRUE(files.first().endsWith("LogFile.log"));
    QFile file(folder.filePath("DebugLog/" + files.first()));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QString text = QString::fromUtf8(file.readAll());
    for (const char *part :
         {"程序启动...", "打印机[后厨]打不开", "当前自动保存的状态改为： ", " True\n", "程序结束时间("})
        EXPECT_TRUE(text.contains(part)) << part;
}

TEST(DebugLogWriter, WritesIntoListsAndFiles)
{
    const QTemporaryDir folder;
    QListWidget list;
    TDebuglog log(&list, folder.path() + "/log/");
    // Without the time the entries can be compared letter by letter.
    log.TimeStamp = false;
    log.SeparatorText = "--";
    log.LineLimit = 2;
    QStringList heard;
    log.OnLog = [&](const QString &entry) { heard << entry; };

    EXPECT_EQ(log.Log("一"), 0);
    EXPECT_EQ(log.Log("二"), 1);
    EXPECT_EQ(list.count(), 2);
    // Log returns the line's index, which is 2 here although the list is empty afterwards.
    EXPECT_EQ(log.Log("三"), 2);
    EXPECT_EQ(list.count(), 0); // full: emptied, the new line with it
    EXPECT_EQ(heard, QStringList({"一\r\n--", "二\r\n--", "三\r\n--"}));

    const QDir files(folder.filePath("log"));
    ASSERT_EQ(files.entryList(QDir::Files).size(), 1);
    QFile file(files.filePath(files.entryList(QDir::Files).first()));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    // The file keeps all three entries; the limit is for the list alone.
    EXPECT_EQ(QString::fromUtf8(file.readAll()), heard.join('\n') + '\n');

    QLabel label;
    // A label is no widget that entries can be written into.
    EXPECT_THROW(TDebuglog(&label).Log("x"), Error);
    // /dev/null is not a folder, so none can be made below it, and the constructor already throws.
    EXPECT_THROW(TDebuglog(&list, "/dev/null/log/"), Error);
}
