/*
 * Drives the cash drawer and the pole display as the till does, from settings in dm. The drawer
 * opens by a command to the receipt printer or by a driver program, and the test reads the files
 * these leave behind. The display is a serial cable whose other end the test reads. Expected
 * messages are announced through prompts before the call that brings them up.
 */
#include "devices/pole_display.h"
#include "devices/printing/cash_drawer.h"
#include "tests/support/serial_cable.h"
#include "tests/support/test_database.h"

#include <QFile>
#include <QTest>

class TillDevicesTest : public DataModuleTest {
protected:
    // Waits for a file that something else writes.
    QByteArray Written(const QString &name) const
    {
        QFile file(folder.filePath(name));
        // A file that exists but is still empty doesn't count as written.
        EXPECT_TRUE(QTest::qWaitFor([&] { return file.size() > 0; })) << name.toStdString();
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }
};

TEST_F(TillDevicesTest, TheDrawerOpensByCommandOrDriver)
{
    OpenCashDrawer(dm); // no receipt printer in use: nothing to say

    dm.printer.WriteNumber("one", "printtype", 1);
    prompts.Expect("钱箱没有设置，不能打开！");
    OpenCashDrawer(dm);
    // A folder in the printer's place, so the command ends up in a file.
    dm.printer.WriteText("one", "printer", "./receipts/");
    OpenCashDrawer(dm);
    EXPECT_EQ(Written("receipts/open_money_box-1.bin").toHex(), "1b70003cff");

    dm.printer.WriteFlag("four", "usemoneyboxcommand", false);
    prompts.Expect("钱箱驱动没有设置，不能打开！");
    OpenCashDrawer(dm);
    QFile driver(folder.filePath("driver"));
    // The script writes down its working folder, which has to be the folder the driver lies in.
    ASSERT_TRUE(driver.open(QFile::WriteOnly) && driver.write("#!/bin/sh\npwd > opened\n") > 0);
    driver.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    // Linux refuses to run a program that is still open for writing.
    driver.close();
    dm.printer.WriteText("four", "moneyboxdriver", " " + driver.fileName() + " ");
    OpenCashDrawer(dm);
    EXPECT_EQ(Written("opened").trimmed(), folder.path().toUtf8());
    // Of the five calls so far two opened the drawer, and just these are recorded.
    EXPECT_EQ(Value("select string_agg(xtrz_lx || ' ' || xtrz_czy, ', ') from c_xtrz"),
              "打开钱箱 admin, 打开钱箱 admin");

    EXPECT_EQ(ExtractDriverFolder("C:\\till\\open.exe"), "C:\\till\\");
    EXPECT_EQ(ExtractDriverFolder("open"), "");
}

TEST_F(TillDevicesTest, ThePoleDisplayShowsAmounts)
{
    const SerialCable cable;
    dm.special.WriteText("devices", "COM2", cable.Port());
    const auto shown = [&](const QByteArray &end) { // everything up to this
        QByteArray bytes;
        // The bytes may come in several parts, so they are collected until the end is seen.
        EXPECT_TRUE(QTest::qWaitFor([&] { return (bytes += cable.Received()).endsWith(end); }))
            << bytes.toHex(' ').toStdString();
        return bytes;
    };
    ShowOnPoleDisplay(PoleDisplayPort(dm.printer), Lamp::Total, Money("1")); // there is none yet
    dm.printer.WriteFlag("four", "useviewer", true);
    // Setting 1 means COM2; the calls below give the port as 2.
    dm.printer.WriteNumber("four", "viewerport", 1);
    ShowOnPoleDisplay(PoleDisplayPort(dm.printer), Lamp::Total, Money("12.50"));
    // Starts with 12.5, so the amount 1 sent before the display was in use went nowhere.
    EXPECT_EQ(shown("\r"), "\x0C\x1Bs2\x1BQA12.5\r");
    ShowOnPoleDisplay(2, Lamp::UnitPrice, Money("8"));
    EXPECT_EQ(shown("\r"), "\x0C\x0C\x1Bs1\x1BQA8\r");

    for (const char *total : {"1", "2", "3", "4", "5", "6"}) ShowOnPoleDisplay(2, Lamp::Total, Money(total));
    // The newest amount, 6, has to arrive. Of the six, two at most are shown.
    EXPECT_LT(shown("A6\r").count('\r'), 3) << "amounts that are out of date are left out";
}
