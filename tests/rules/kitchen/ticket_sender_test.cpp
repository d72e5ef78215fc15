/*
 * Sends queued tickets to printers that are folders in the test's directory, then checks which
 * were printed and which are reported as missing. Order queues and commits a ticket, TicketSender
 * picks it up, and WaitUntilSent must return before files or states are read. Missing asks
 * UnprintedTickets for what is left. A sender takes only tickets committed while it exists, so
 * tests choose whether to create it before or after Order.
 */
#include "rules/kitchen/ticket_sender.h"

#include "rules/kitchen/kitchen_tickets.h"
#include "rules/kitchen/ticket_route.h"
#include "rules/kitchen/unprinted_tickets.h"
#include "tests/support/test_database.h"

#include <QDir>

class TicketSenderTest : public DataModuleTest {
protected:
    TicketSenderTest()
    {
        dm.login.KitchenTicketPrintMode = 1;
        dm.printer.WriteText("two", "printer", "./kitchen/");
    }

    // An order that is saved; the program may end right after it.
    void Order(const QString &dish, bool commit = true, const QString &category = {})
    {
        Transaction change(dm.db);
        KitchenTickets(dm.login, dm.printer)
            .Queue(change, {.number = "KD1"},
                   {.title = "增菜", .lines = {{.dish = "0301", .name = dish, .category = category}}});
        if (commit) change.Commit();
    }

    QStringList Printed(const char *printer = "kitchen") const
    {
        return QDir(folder.filePath(printer)).entryList(QDir::Files);
    }
    // Looks from 11 seconds ahead, because fresh tickets are not counted. Tickets up to the id in
    // known have already been reported and are left out.
    UnprintedTickets Missing(qint64 known = 0)
    {
        return UnprintedTickets::Find(dm.db, dm.login, known, QDateTime::currentDateTime().addSecs(11));
    }
};

TEST_F(TicketSenderTest, EachTicketIsPrintedOnceAndMarked)
{
    dm.printer.WriteText("two", "printer_backup", "./backup/");
    TicketSender sender(dm);
    Order("undone", false);
    Order("宫保鸡丁");
    ASSERT_TRUE(sender.WaitUntilSent(10000));
    // Only the committed order leaves a file, and its backup copy goes to a folder of its own.
    EXPECT_EQ(Printed(), QStringList("cooker_pos-1.bin"));
    EXPECT_EQ(Printed("backup"), QStringList("cooker_pos-1.bin"));
    // Main and backup are separate rows, and each is marked as printed once.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', xpdl_dyzt, xpdl_dycs, length(xpdl_dysj)), ',') from c_xpdl"),
              "1 1 19,1 1 19");
    EXPECT_EQ(Missing().count, 0);
}

TEST_F(TicketSenderTest, WhatIsNotPrintedIsCounted)
{
    Order("宫保鸡丁"); // the program dies between saving and sending
    TicketSender sender(dm);
    // This folder does not exist, so the second ticket fails at the printer, while the first was
    // never handed to a sender. Both count as missing, and both printers are listed.
    dm.printer.WriteText("two", "printer", folder.filePath("unplugged"));
    Order("水煮鱼");
    ASSERT_TRUE(sender.WaitUntilSent(10000));
    EXPECT_EQ(Printed(), QStringList());

    const UnprintedTickets missing = Missing();
    EXPECT_EQ(missing.count, 2);
    EXPECT_EQ(missing.printers, QStringList({"./kitchen/", folder.filePath("unplugged")}));
    EXPECT_EQ(UnprintedTickets::Find(dm.db, dm.login, 0).count, 0) << "they may still be on their way";
    EXPECT_EQ(Missing(missing.newest).count, 0) << "the operator knows";

    dm.login.PointName = "吧台";
    EXPECT_EQ(Missing().count, 0) << "another operating point's";
}

TEST_F(TicketSenderTest, TheCountSaysWhatToSet)
{
    TicketSender sender(dm);
    const auto advice = [&] {
        EXPECT_TRUE(sender.WaitUntilSent(10000));
        const UnprintedTickets missing = Missing();
        // The newest id must cover all that was just reported, or the operator would be told about
        // the same tickets again.
        EXPECT_EQ(Missing(missing.newest).count, 0);
        // The queue is emptied so that the next advice speaks of its own order alone.
        dm.db.Execute("delete from c_xpdl");
        return missing.Text().toStdString();
    };
    dm.printer.WriteText("two", "printer", "");
    Order("宫保鸡丁");
    EXPECT_EQ(
        advice(),
        "有1张后厨小票没有打印出来：没有指定打印机。<br>请在“前台设置”的“后厨单打印设置”和“划菜打印设置”中指定打印机，"
        "然后在点菜窗口中使用“漏单补打”重新打印。");

    // With its route gone, category 03 has no printer, and the message must name the category so
    // that the operator knows which one to set up.
    dm.db.Execute("delete from c_xpfldy where xpfldy_cpxlbh = '03'");
    dm.login.KitchenTicketPrintMode = int(TicketMode::ByCategory);
    Order("宫保鸡丁", true, "03");
    const QString category = Value("select cpxl_mc from c_cpxl where cpxl_bh = '03'");
    EXPECT_NE(advice().find(("菜品小类[" + category + "]没有指定打印机").toStdString()), std::string::npos);
}

TEST_F(TicketSenderTest, MidnightLosesNoTicket)
{
    // No sender exists here, so the ticket stays unprinted. Queued at 23:58, it is 7 minutes old
    // at 00:05 and still counts although the date has changed; at 12:05, some 12 hours later, it
    // no longer does.
    Order("宫保鸡丁");
    dm.db.Execute("update c_xpdl set xpdl_tjsj = '2026-12-26 23:58:00'");
    const auto countAt = [&](const char *time) {
        return UnprintedTickets::Find(dm.db, dm.login, 0, QDateTime::fromString(time, "yyyy-MM-dd HH:mm")).count;
    };
    EXPECT_EQ(countAt("2026-12-27 00:05"), 1);
    EXPECT_EQ(countAt("2026-12-27 12:05"), 0);
}

TEST_F(TicketSenderTest, TicketsForAPrintMonitorWaitForItAndCount)
{
    dm.login.TicketPrintType = 1;
    dm.db.Execute("insert into c_wldy (wldy_dylx, wldy_dyfs, wldy_ishczd, wldy_hczdsl) values (0, 1, 1, 1)");
    TicketSender sender(dm);
    Order("宫保鸡丁");
    // The wait succeeds although nothing is printed: network tickets are not the sender's job.
    // Their state stays 0, so they are counted as missing.
    ASSERT_TRUE(sender.WaitUntilSent(10000));
    EXPECT_EQ(Value("select string_agg(xpdl_dyzt::text, ',') from c_xpdl"), "0");
    EXPECT_EQ(Missing().count, 1);
    EXPECT_TRUE(Missing().Text().contains("把打印类型改为“普通驱动打印”"));
}
