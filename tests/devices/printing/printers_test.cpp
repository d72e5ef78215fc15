/*
 * Prints through real channels set up for the test: a CUPS queue, a network socket, a folder and a
 * serial port. Printers::Print only queues the bytes and reports through a callback, so the tests
 * wait with WaitUntilIdle or read the far end before they judge. Failures are looked up in the
 * debug log, and the test page is checked on a network and on a serial printer. PrintersTest gives
 * each test its own program folder.
 */
#include "devices/printing/printers.h"

#include "core/debug_log.h"
#include "core/gbk_text.h"
#include "core/settings.h"
#include "devices/printing/tipprint_task_class.h"
#include "tests/support/network_printer.h"
#include "tests/support/print_service.h"
#include "tests/support/serial_cable.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTest>

#include <gtest/gtest.h>

#include <atomic>

namespace {

// Steps of 7 pass through all 256 values before they repeat, as 7 and 256 share no factor. At
// 70000 bytes the document is also longer than 65536.
const QByteArray everyByte = [] {
    QByteArray bytes;
    for (int i = 0; i < 70000; ++i) bytes += char(i * 7);
    return bytes;
}();

// Prints and waits: did it arrive?
bool Arrives(const QString &printer, const QByteArray &bytes = everyByte)
{
    // Stays -1 until the callback runs, then 0 for a failure or 1 for a whole document. A callback
    // that is missing therefore counts as not arrived.
    std::atomic<int> arrived = -1;
    Printers::Print(printer, "cooker_pos", bytes, [&](bool whole) { arrived = whole; });
    EXPECT_TRUE(Printers::WaitUntilIdle(30000));
    return arrived == 1;
}

QByteArray Content(const QString &path)
{
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    return file.readAll();
}

// Leaves out the 20 characters in front of the message, so that a test can compare the message
// alone.
QString LastLogEntry() { return DebugLogEntries().isEmpty() ? "" : DebugLogEntries().last().mid(20); }

class PrintersTest : public testing::Test {
protected:
    // Relative printer paths such as ./tickets/bar/ and the file special.ini are looked up in this
    // folder. The destructor resets it before folder_ is deleted.
    PrintersTest() { SetProgramFolder(folder_.path()); }
    ~PrintersTest() override { SetProgramFolder(""); }

    QTemporaryDir folder_;
};

} // namespace

TEST_F(PrintersTest, EveryByteArrives)
{
    NetworkPrinter far;
    const QString network = QString("socket://127.0.0.1:%1").arg(far.Port());
    PrintService service;
    service.AddQueue("kitchen", network);
    EXPECT_EQ(Printers::Names(), QStringList("kitchen"));
    EXPECT_TRUE(Arrives("kitchen"));
    EXPECT_EQ(far.NextDocument(), everyByte) << "through the print service";
    EXPECT_TRUE(Arrives(network));
    EXPECT_EQ(far.NextDocument(), everyByte) << "straight to the printer";

    // The closing slash asks for a folder, which is made when missing. The third print can do
    // without the slash, as the folder exists by then, and the numbering goes on.
    EXPECT_TRUE(Arrives("./tickets/bar/", "first"));
    EXPECT_TRUE(Arrives("./tickets/bar/"));
    EXPECT_TRUE(Arrives(folder_.filePath("tickets/bar"), "third"));
    EXPECT_EQ(QDir(folder_.filePath("tickets/bar")).entryList(QDir::Files),
              (QStringList{"cooker_pos-1.bin", "cooker_pos-2.bin", "cooker_pos-3.bin"}));
    EXPECT_EQ(Content(folder_.filePath("tickets/bar/cooker_pos-2.bin")), everyByte);

    const SerialCable cable;
    // A terminal in its usual mode would translate or swallow the carriage return and \x04.
    EXPECT_TRUE(Arrives(cable.Port(), "a\nb\r\x04"));
    EXPECT_EQ(cable.Received(), "a\nb\r\x04") << "a serial port changes nothing";
}

TEST_F(PrintersTest, FailuresAreNotedWithThePrintersName)
{
    // Nothing listens at this path, so CUPS can't be reached until the test starts its own service
    // below.
    qputenv("CUPS_SERVER", folder_.filePath("nobody").toUtf8());
    EXPECT_FALSE(Arrives("kitchen"));
    EXPECT_EQ(LastLogEntry(), "打印机[kitchen]无法打印：打印服务没有运行。");
    EXPECT_EQ(Printers::Names(), QStringList());

    PrintService service;
    // The printer is gone at the end of this statement, which leaves a port where nobody answers.
    const QString off = QString("socket://127.0.0.1:%1").arg(NetworkPrinter().Port());
    for (const QString &printer : {QString("kitchen"), QString(), off, folder_.filePath("no/such/device")}) {
        EXPECT_FALSE(Arrives(printer)) << printer.toStdString();
        EXPECT_TRUE(LastLogEntry().startsWith("打印机[" + printer + "]无法打印：")) << LastLogEntry().toStdString();
    }
}

TEST_F(PrintersTest, OneThatIsOffHoldsUpOnlyItself)
{
    NetworkPrinter printer;
    PrintService service;
    service.AddQueue("kitchen", QString("socket://127.0.0.1:%1").arg(printer.Port()));
    // A disabled queue still takes jobs but holds them back, like a printer that is switched off.
    service.Administer("cupsdisable", {"kitchen"});

    std::atomic<int> arrived = -1;
    QElapsedTimer timer;
    timer.start();
    Printers::Print("kitchen", "cooker_pos", "first", [&](bool whole) { arrived = whole; });
    Printers::Print("kitchen", "cooker_pos", "second");
    Printers::Print("./bar/", "cooker_pos", "third");
    EXPECT_LT(timer.elapsed(), 50) << "nobody waits";
    EXPECT_TRUE(QTest::qWaitFor([&] { return QFile::exists(folder_.filePath("bar/cooker_pos-1.bin")); }));
    // The two kitchen jobs are still waiting, so this has to time out.
    EXPECT_FALSE(Printers::WaitUntilIdle(200)) << LastLogEntry().toStdString();
    EXPECT_EQ(arrived, -1);

    service.Administer("cupsenable", {"kitchen"});
    EXPECT_EQ(printer.NextDocument(), "first");
    EXPECT_EQ(printer.NextDocument(), "second");
    EXPECT_TRUE(Printers::WaitUntilIdle(10000));
    EXPECT_EQ(arrived, 1);
}

TEST_F(PrintersTest, TheTestPageReachesNetworkAndSerialPrinters)
{
    const QByteArray greeting = GbkBytes("Tavimo餐饮管理--打印机测试\n"), end = GbkBytes("至此，打印测试顺利结束！\n");
    NetworkPrinter far;
    TIpPrint_task_Class({true, "127.0.0.1", far.Port(), " 后厨 "}).PrintTestPage();
    const QByteArray onNetwork = far.NextDocument();
    EXPECT_TRUE(onNetwork.startsWith(greeting + '\0'));
    EXPECT_TRUE(onNetwork.contains(GbkBytes("打印机备注：后厨\n") + '\0'));
    // On the network each piece of text ends in a zero byte, and so does the cut command.
    EXPECT_TRUE(onNetwork.endsWith(end + '\0' + QByteArray("\n\0", 2).repeated(11) + QByteArray("\x1DV1\0", 4)));

    const SerialCable cable;
    // The printer is set up as COM3; special.ini says which port that name stands for.
    Settings("special.ini").WriteText("devices", "COM3", cable.Port());
    TIpPrint_task_Class({false, "COM3", 9600}).PrintTestPage();
    const QByteArray onSerialPort = cable.Received();
    EXPECT_TRUE(onSerialPort.startsWith(greeting + '\n'));
    // Here a line feed takes the place of the zero byte, so the 11 empty lines become 22 line
    // feeds.
    EXPECT_TRUE(onSerialPort.endsWith(end + '\n' + QByteArray("\n").repeated(22) + "\x1DV1\n"));

    // The constructor refuses this speed. A missing picture is noticed later, when the page is
    // printed.
    EXPECT_THROW(TIpPrint_task_Class({false, "COM3", 12345}), Error);
    EXPECT_THROW(TIpPrint_task_Class({false, "COM3", 9600}).PrintTestPage("no.bmp"), Error);
}
