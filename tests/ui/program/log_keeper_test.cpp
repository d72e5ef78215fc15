/*
 * Checks that a LogKeeper writes what DebugLog gets into a file under Log, and that this holds
 * through a crash, a flood of entries and a disk that takes nothing. A test creates the keeper in
 * an inner scope or a child process, logs, and reads the files once it has ended. The fixture
 * points the program folder to a temporary one and puts the old one back.
 */
#include "ui/program/log_keeper.h"

#include "core/debug_log.h"
#include "core/settings.h"
#include "tests/support/small_disk.h"

#include <QCoreApplication>
#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>

namespace {

class LogKeeperTest : public testing::Test {
protected:
    LogKeeperTest() { SetProgramFolder(folder_.path()); }
    ~LogKeeperTest() override { SetProgramFolder(before_); }

    QFileInfoList Files(const QString &program = QCoreApplication::applicationName()) const
    {
        return QDir(folder_.filePath("Log")).entryInfoList({program + "-*.log"}, QDir::Files, QDir::Name);
    }
    QString Newest() const
    {
        // Without files the index is -1, for which value() gives an empty QFileInfo; opening that
        // fails and the result is an empty string.
        QFile file(Files().value(Files().size() - 1).filePath());
        return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    }
    void Put(const QString &name, int size) const
    {
        QDir(folder_.path()).mkdir("Log");
        QFile file(folder_.filePath("Log/" + name));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.resize(size));
    }

    // Initialised before the constructor's body changes the folder, so it holds the one to return
    // to.
    const QString before_ = ProgramFolder();
    const QTemporaryDir folder_;
};

// Runs in the child process of EXPECT_EXIT, with the keeper still alive when the signal comes.
// Should raise return, abort ends the child with another signal and the test fails.
[[noreturn]] void Crash()
{
    const LogKeeper log;
    DebugLog("打印机[后厨]打不开");
    std::raise(SIGSEGV);
    std::abort();
}

} // namespace

TEST_F(LogKeeperTest, ACrashLeavesItsPlaceBehindWhatWasLogged)
{
    // After noting the crash the process must still die of SIGSEGV itself, and not exit in an
    // orderly way.
    EXPECT_EXIT(Crash(), testing::KilledBySignal(SIGSEGV), "");
    const QString text = Newest();
    EXPECT_TRUE(text.section('\n', 0, 0).contains(QCoreApplication::applicationName() + " 9.6")) << qPrintable(text);
    const auto heading = QRegularExpression("程序崩溃，信号 11，时间见 date -d @(\\d+)\n").match(text);
    const auto entry = text.indexOf("打印机[后厨]打不开\n"), crash = heading.capturedStart();
    // The entry can't be at 0, where the heading line stands, and must come before the crash.
    EXPECT_TRUE(0 < entry && entry < crash) << qPrintable(text);
    EXPECT_NEAR(heading.captured(1).toDouble(), double(time(nullptr)), 60);
    EXPECT_TRUE(text.mid(crash).contains("ui_tests(")) << "no stack in\n" << qPrintable(text);
}

TEST_F(LogKeeperTest, AFloodAndOldFilesTakeLittleRoom)
{
    // Ten files of 100,000 bytes for each of two programs, dated 10 to 19 January, so each begins
    // with 1,000,000 bytes.
    for (const char *program : {"ui_tests-", "stockroom-"})
        for (int day = 10; day < 20; ++day) Put(program + QString("202601%1").arg(day) + "080000.log", 100'000);
    {
        const LogKeeper log;
        // 10,000 different texts, three times each, so that leaving out a repeat of the previous
        // entry alone would not help.
        for (int i = 0; i < 30'000; ++i) DebugLog("无法连接 " + QString::number(i % 10'000));
    }
    qint64 size = 0;
    for (const QFileInfo &file : Files()) size += file.size();
    EXPECT_LT(size, 600'000);
    // Names carry the time and sort by it. From the 16th on, four old files or 400,000 bytes can
    // stay, which leaves less than 200,000 for the flood.
    EXPECT_GE(Files().first().fileName(), "ui_tests-20260116080000.log") << "the oldest go first";
    EXPECT_EQ(Files("stockroom").size(), 10) << "each program clears away its own";
}

TEST_F(LogKeeperTest, NothingStopsWhenItCanNotBeWritten)
{
    // A file named Log stands where the folder should be, so the folder can't be made.
    QFile inTheWay(folder_.filePath("Log"));
    ASSERT_TRUE(inTheWay.open(QFile::WriteOnly));
    {
        const LogKeeper log;
        DebugLog("一");
    }
    ASSERT_TRUE(inTheWay.remove());
    {
        const SmallDisk full(0);
        const LogKeeper log;
        DebugLog("二");
    }
    // Holds for an empty file as well as for none.
    EXPECT_EQ(Newest(), "");
    {
        const LogKeeper log;
        DebugLog("三");
        DebugLog("三");
    }
    EXPECT_EQ(Newest().count(" 三\n"), 1) << "a text that comes again and again is written once\n"
                                          << qPrintable(Newest());
}
