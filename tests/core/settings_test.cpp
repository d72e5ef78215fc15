/*
 * Checks the INI reader and writer on real files in a temporary program folder. The tests put raw
 * GBK text there or write through Settings, then compare either the values read back or the whole
 * content. They cover tolerant reading, edits that leave other lines alone, names that need
 * escaping, and writes that compete between objects, threads and processes. Failed writes must
 * leave the old file as it was.
 */
#include "core/settings.h"

#include "core/error.h"
#include "core/gbk_text.h"
#include "tests/support/small_disk.h"

#include <QDir>
#include <QLockFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

class SettingsTest : public testing::Test {
protected:
    SettingsTest() { SetProgramFolder(folder_.path()); }
    // This body runs before folder_ is destroyed, so the program folder no longer points there
    // when the directory is deleted.
    ~SettingsTest() override { SetProgramFolder({}); }

    QString Path(const QString &name = "a.ini") const { return folder_.filePath(name); }
    void Put(const QString &text) const
    {
        QFile file(Path());
        // The file is opened without text mode, so line ends reach the disk exactly as the test
        // spells them.
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(GbkBytes(text)) >= 0);
    }
    QString Content() const
    {
        QFile file(Path());
        return file.open(QFile::ReadOnly) ? GbkText(file.readAll()) : "no file";
    }

private:
    QTemporaryDir folder_;
};

} // namespace

TEST_F(SettingsTest, ReadsWhatPeopleAndOtherProgramsLeave)
{
    // Names match without regard to case and lose the spaces around them, while values keep
    // theirs. A line splits at its first equals sign, so sum=a=b gives a=b, and the first of two
    // equal keys wins. The section name runs to the last bracket.
    Put("early=1\r\n; 注释=9\r\n[Five]\r\nbroken line\r\n print_deposit_bill) =1\r\n名称= 餐厅 "
        "\r\nempty=\r\nsum=a=b\r\n#off=1\r\nsum=second\r\n[宫保[大]]\r\n单价=38.5");
    const Settings file("a.ini");
    struct Case {
        const char *section, *key, *value;
    };
    for (const Case &c : {
             Case{"", "early", "1"},
             Case{"FIVE", "Print_Deposit_Bill)", "1"},
             Case{"Five", "名称", " 餐厅 "},
             Case{"Five", "empty", ""},
             Case{"Five", "sum", "a=b"},
             Case{"Five", "early", "missing"},
             Case{"Five", "#off", "missing"},
             Case{"宫保[大]", "单价", "38.5"},
             Case{"Six", "sum", "missing"},
         })
        EXPECT_EQ(file.Text(c.section, c.key, "missing"), c.value) << c.section << ' ' << c.key;
}

TEST_F(SettingsTest, NumbersAndFlags)
{
    struct Case {
        const char *text;
        int number;
        bool flag;
    };
    // Text that is no whole number, such as 1.5 or on, gives the default for both readings.
    // Otherwise any number but zero is a set flag, so -1 is true.
    for (const Case &c : {Case{"0", 0, false}, Case{"1", 1, true}, Case{"-1", -1, true}, Case{" 12 ", 12, true},
                          Case{"", 7, true}, Case{"on", 7, true}, Case{"1.5", 7, true}}) {
        Put(QString("[a]\nx=") + c.text);
        const Settings file("a.ini");
        EXPECT_EQ(file.Number("a", "x", 7), c.number) << c.text;
        EXPECT_EQ(file.Flag("a", "x", true), c.flag) << c.text;
    }
    EXPECT_FALSE(Settings("a.ini").Flag("a", "y"));
}

TEST_F(SettingsTest, AWriteChangesNothingElse)
{
    const QString before =
        "; 本店设置\r\n[one]\r\nprinter=前台\r\nprinter=旧\r\n\r\n; about two\r\n[two]\r\nbroken\r\nx=1\r\n";
    struct Case {
        std::function<void(Settings &)> write;
        QString from, to;
    };
    // Each case names the one piece of the file that may differ. A write changes the first of two
    // equal keys and keeps its spelling, a new key goes ahead of the blank line that ends its
    // section, and a new section goes to the end. Remove takes out both duplicates.
    for (const Case &c : {
             Case{[](Settings &file) { file.WriteText("ONE", "Printer", "厨房"); }, "printer=前台", "printer=厨房"},
             Case{[](Settings &file) { file.WriteFlag("one", "beep", true); }, "printer=旧\r\n",
                  "printer=旧\r\nbeep=1\r\n"},
             Case{[](Settings &file) { file.WriteNumber("three", "y", -5); }, "x=1\r\n", "x=1\r\n[three]\r\ny=-5\r\n"},
             Case{[](Settings &file) { file.Remove("one", "printer"); }, "printer=前台\r\nprinter=旧\r\n", ""},
             Case{[](Settings &file) { file.Remove("one", "x"); }, "", ""},
         }) {
        Put(before);
        Settings file("a.ini");
        c.write(file);
        // An empty search text would make QString::replace insert between all characters, so the
        // cases that change nothing are compared directly.
        EXPECT_EQ(Content(), c.from.isEmpty() ? before : QString(before).replace(c.from, c.to));
    }
}

TEST_F(SettingsTest, NamesAndValuesComeBackAsTheyWere)
{
    Settings file("a.ini");
    // These names contain what would otherwise end a name, start a comment or break a line, or
    // characters that GBK lacks. Text that already looks like an escape must come back literally
    // as well.
    for (const char *name : {"宫保鸡丁]", "[大]份", "a=b", "100%", "100%up", "%u003d", " 前后 ", ";x", "#1", "两\n行",
                             "𠮷野家牛肉饭", "❤", "]"}) {
        file.WriteText(name, name, " 值 ");
        EXPECT_EQ(Settings("a.ini").Text(name, name), " 值 ") << name;
    }

    // Line breaks are dropped from a value; otherwise its second half would be read as the start
    // of section b.
    file.WriteText("a", "x", "两\r\n[b]");
    EXPECT_EQ(file.Text("a", "x"), "两[b]");
    // Unlike a name, a value that GBK can't hold is refused, and the earlier value stays.
    EXPECT_THROW(file.WriteText("a", "x", "❤"), Error);
    EXPECT_EQ(file.Text("a", "x"), "两[b]");

    QByteArray bytes;
    // Raw bytes are stored as they are, zero included. Just the two line break bytes are left out,
    // and a value with one is refused below.
    for (int byte = 0; byte < 256; ++byte)
        if (byte != '\n' && byte != '\r') bytes += char(byte);
    file.WriteBytes("a", "bytes", bytes);
    EXPECT_EQ(Settings("a.ini").Bytes("a", "bytes"), bytes);
    EXPECT_THROW(file.WriteBytes("a", "bytes", "1\n2"), Error);
}

TEST_F(SettingsTest, SeesWhatOthersWriteAtOnce)
{
    Settings mine("a.ini"), theirs("a.ini");
    EXPECT_FALSE(mine.Exists());
    for (int i = 0; i < 15; ++i) { // within one tick of the file system's clock, and of the same size
        theirs.WriteNumber("a", "x", 100 + i);
        ASSERT_EQ(mine.Number("a", "x"), 100 + i);
    }
    // A deleted file must not be answered from what was read earlier.
    QFile::remove(Path());
    EXPECT_EQ(mine.Text("a", "x", "gone"), "gone");
}

TEST_F(SettingsTest, NothingIsLostWhenManyWriteAtOnce)
{
    constexpr int programs = 3, writes = 8;
    std::vector<pid_t> children;
    // Three processes with two threads each make 48 writes to one file. The threads of a process
    // share one Settings object, so both the locking between processes and that within the object
    // are put to the test.
    for (int program = 0; program < programs; ++program) {
        children.push_back(fork());
        if (children.back() != 0) continue;
        Settings shared("a.ini");
        const auto write = [&](int thread) {
            for (int i = 0; i < writes; ++i)
                shared.WriteNumber("program" + QString::number(program), QString("%1.%2").arg(thread).arg(i), i);
        };
        std::thread other(write, 1);
        write(0);
        other.join();
        // The child must leave without running destructors, or it would delete the temporary
        // folder that the parent still reads, and go on with the remaining tests.
        _exit(0);
    }
    for (const pid_t child : children) {
        int state = -1;
        EXPECT_TRUE(waitpid(child, &state, 0) == child && state == 0);
    }
    const Settings file("a.ini");
    for (int program = 0; program < programs; ++program)
        for (int i = 0; i < 2 * writes; ++i)
            EXPECT_EQ(file.Number("program" + QString::number(program), QString("%1.%2").arg(i % 2).arg(i / 2), -1),
                      i / 2);
}

TEST_F(SettingsTest, WritesTogetherOrNotAtAll)
{
    Put("[a]\nx=1\n");
    Settings file("a.ini");
    const Settings reader("a.ini");
    // Inside the block the writing object already sees its own values, so y becomes 2 + 1, while
    // another reader still gets the old file.
    file.WriteTogether([&] {
        file.WriteNumber("a", "x", 2);
        file.WriteNumber("a", "y", file.Number("a", "x") + 1);
        EXPECT_EQ(reader.Number("a", "x"), 1);
    });
    EXPECT_EQ(Content(), "[a]\nx=2\ny=3\n");
    // The second write throws, so the 9 written before it must vanish from the object's memory as
    // well as from the file.
    EXPECT_THROW(file.WriteTogether([&] {
        file.WriteNumber("a", "x", 9);
        file.WriteText("a", "y", "❤");
    }),
                 Error);
    EXPECT_EQ(file.Number("a", "x"), 2);
    EXPECT_EQ(Content(), "[a]\nx=2\ny=3\n");
}

TEST_F(SettingsTest, WaitsForAFileInUseAndSaysWhenItCantWrite)
{
    Settings file("a.ini");
    // This is the lock a writer has to get first, so holding it here plays another program that is
    // busy with the file.
    QLockFile lock(Path() + ".lock");
    ASSERT_TRUE(lock.lock());
    std::atomic<bool> written = false;
    std::thread writer([&] {
        file.WriteNumber("a", "x", 1);
        written = true;
    });
    // The pause gives the writer time to finish wrongly; if it has not even started by then, the
    // check passes all the same.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(written);
    lock.unlock();
    writer.join();
    EXPECT_EQ(file.Number("a", "x"), 1);

    EXPECT_THROW(Settings("no folder/a.ini").WriteNumber("a", "x", 1), Error);
    ASSERT_TRUE(QDir().mkdir(Path("b.ini"))); // there, but no file that could be read
    EXPECT_THROW(Settings("b.ini").WriteNumber("a", "x", 1), Error);
}

TEST_F(SettingsTest, AFullDiskKeepsTheFileThatIsThere)
{
    const QString before = "[DataServer]\nServer=127.0.0.1\nServerPass=" + QString(500, 'x') + "\n";
    Put(before);
    Settings file("a.ini");
    {
        // The content is over 500 bytes long, so a new copy doesn't fit while this object lives.
        // The inner scope ends it before the file is checked.
        const SmallDisk disk(400);
        EXPECT_THROW(file.WriteText("DataServer", "Server", "10.0.0.1"), Error);
    }
    EXPECT_EQ(Content(), before);
    EXPECT_EQ(file.Text("DataServer", "Server"), "127.0.0.1");
}
