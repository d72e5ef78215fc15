/*
 * Queues kitchen tickets for small orders and reads the rows of c_xpdl back as text. The fixture
 * starts without category routes; each test then sets up print modes, station settings, category
 * routes or network printers and compares the rows. Queued empties the queue before it queues, so
 * one test can call it again after changing the settings, and each expected string describes a
 * single order.
 */
#include "rules/kitchen/kitchen_tickets.h"

#include "tests/support/test_database.h"

class KitchenTicketsTest : public DataModuleTest {
protected:
    KitchenTicketsTest()
    {
        // In these tests mode 1 takes one route from the station's settings, mode 2 looks up each
        // dish's category and mode 0 queues nothing.
        dm.login.KitchenTicketPrintMode = dm.login.CheckTicketPrintMode = 1;
        dm.db.Execute("delete from c_xpfldy");
    }

    // What the queue holds after an order of these dishes: "number printer form copies", in the order of printing.
    QString Queued(const std::vector<TicketLine> &lines, TicketKind kind = TicketKind::Kitchen)
    {
        dm.db.Execute("delete from c_xpdl");
        Transaction change(dm.db);
        const std::vector<qint64> ids = KitchenTickets(dm.login, dm.printer)
                                            .Queue(change, bill, {.kind = kind, .title = "增菜", .lines = lines});
        change.Commit();
        // Queue returns one id for each row it adds. The queue was emptied above, so the two
        // counts must agree.
        EXPECT_EQ(QString::number(ids.size()), Value("select count(*) from c_xpdl"));
        // An empty printer name leaves two blanks after the number, as in "1  通用打印机 whole".
        // Without coalesce an empty queue would read as null instead of "".
        return Value("select coalesce(string_agg(concat(xpdl_sxh, ' ', xpdl_dyjmc, ' ', xpdl_dyjpp, case xpdl_zddy "
                     "when 1 then ' whole' else ' single' end), ', ' order by id), '') from c_xpdl");
    }

    // The text in more is spliced into the update as SQL assignments, so it can set several
    // columns at once. The default assigns the value that the insert has just written and changes
    // nothing.
    void Route(const char *category, const char *printer, const char *more = "xpfldy_lx = 0")
    {
        dm.db.Execute("insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh, xpfldy_sfdy, xpfldy_xpys1mc, xpfldy_xpdyj) "
                      "values (0, $1, 1, '58mm小票样式', $2)",
                      category, printer);
        dm.db.Execute(QString("update c_xpfldy set %1 where xpfldy_cpxlbh = $1").arg(more), category);
    }

    const OpenBill bill{.number = "KD2612260001", .table = "A1", .guests = 4, .tableName = "A1"};
    const TicketLine chicken{
        .dish = "0301", .name = "宫保鸡丁", .category = "03", .unit = "份", .quantity = Quantity("1")};
    const TicketLine beer{.dish = "0801", .name = "啤酒", .category = "08", .unit = "瓶", .quantity = Quantity("2")};
    const TicketLine homemade{.name = "家常菜", .quantity = Quantity("1")}; // a temporary dish of no category
};

TEST_F(KitchenTicketsTest, OneRouteForAllDishesStandsInTheStationsSettings)
{
    EXPECT_EQ(Queued({chicken, beer}), "1  通用打印机 whole") << "without any settings";

    dm.printer.WriteText("two", "printer", "kitchen");
    dm.printer.WriteNumber("two", "printertype", 5);
    dm.printer.WriteText("two", "printer_backup", "bar");
    dm.printer.WriteFlag("two", "ismultibill", true);
    // One order number covers all four rows: whole tickets first, then single ones, each for the
    // main printer and then its backup. Brand 5 applies to the main printer alone; the backup gets
    // the generic one.
    EXPECT_EQ(Queued({chicken}),
              "1 kitchen 芯烨 whole, 1 bar 通用打印机 whole, 1 kitchen 芯烨 single, 1 bar 通用打印机 single");
    EXPECT_EQ(Queued({chicken}, TicketKind::DishCheck), "1  通用打印机 whole") << "section [three]";

    dm.login.KitchenTicketPrintMode = 0;
    EXPECT_EQ(Queued({chicken}), "");
}

TEST_F(KitchenTicketsTest, EachCategoryHasItsOwnRoute)
{
    dm.login.KitchenTicketPrintMode = 2;
    Route("03", "kitchen", "xpfldy_xpdyjpp = '没有这种'"); // a brand that nobody knows
    Route("08", "bar", "xpfldy_fddy = 1");
    Route("05", "soups", "xpfldy_sfdy = 0"); // the house wants no tickets of these
    Route("06", "", "xpfldy_sfdy = 0");      // nobody has set it up yet
    // Tickets are numbered by the first dish that needs them, so both beers share number 1. The
    // soup has a printer but is switched off and gets no row. Rice and the homemade dish have no
    // printer, yet each is queued with an empty name, so that somebody notices them.
    EXPECT_EQ(
        Queued(
            {beer, chicken, {.name = "酸辣汤", .category = "05"}, beer, {.name = "米饭", .category = "06"}, homemade}),
        "1 bar 通用打印机 whole, 1 bar 通用打印机 single, 2 kitchen 通用打印机 whole, 3  通用打印机 whole, 4  通用打印机 whole")
        << "what has no printer is counted as not printed";
    EXPECT_EQ(Value("select xpdl_dynr like '%共2项%' from c_xpdl order by id limit 1"), "t");

    // With no whole copies and single tickets off as well, the beer's route yields nothing, and
    // the chicken moves up from number 2 to 1.
    dm.db.Execute("update c_xpfldy set xpfldy_zddysl = 0 where xpfldy_cpxlbh = '08'");
    dm.db.Execute("update c_xpfldy set xpfldy_fddy = 0 where xpfldy_cpxlbh = '08'");
    EXPECT_EQ(Queued({beer, chicken}), "1 kitchen 通用打印机 whole") << "what prints nothing takes no number";
}

TEST_F(KitchenTicketsTest, NetworkPrintingNamesItsPrinters)
{
    dm.login.TicketPrintType = 1;
    EXPECT_EQ(Queued({chicken}), "1  通用打印机 whole") << "not set up yet";

    dm.db.Execute("insert into c_dyjxx (dyjxx_bh, dyjxx_mc, dyjxx_ip) "
                  "values ('P1', '热菜间', '10.0.0.1'), ('P2', '备用', '10.0.0.2')");
    dm.db.Execute(
        "insert into c_wldy (wldy_dylx, wldy_dyfs, wldy_xpgs, wldy_dyjbh, wldy_bfdyjbh, wldy_ishczd, wldy_hczdsl, "
        "wldy_dyjpp) values (0, 1, '58mm小票样式', 'P1', 'P2', 1, 1, 4)");
    // Brand 4 belongs to the main printer P1 only; the backup P2 is printed as the generic brand.
    EXPECT_EQ(Queued({chicken}), "1 热菜间 北洋 whole, 1 备用 通用打印机 whole");
    EXPECT_EQ(Value("select string_agg(concat(xpdl_dylx, xpdl_dyjbh), ' ' order by id) from c_xpdl"), "1P1 1P2");

    dm.login.KitchenTicketPrintMode = 2;
    // The name comes from c_dyjxx through P1, not from the local printer given to Route. The
    // backup 'gone' has no row there, so just one ticket is queued.
    Route("03", "local", "xpfldy_wldyj_bh = 'P1', xpfldy_wlbfdyj_bh = 'gone'");
    EXPECT_EQ(Queued({chicken}), "1 热菜间 通用打印机 whole");
}

TEST_F(KitchenTicketsTest, ExcludedCategoriesLeaveTheOthersAsTheyAre)
{
    dm.db.Execute("update c_cpxl set cpxl_printbackbill = 1 where cpxl_bh = '08'");
    dm.printer.WriteText("two", "billstyle", "deleted"); // the built-in style takes its place
    TicketLine hurried = chicken;
    hurried.hurries = 3;
    Transaction change(dm.db);
    const KitchenNews news{
        .title = "催菜", .isHurry = true, .lines = {beer, hurried, homemade}, .table = "(原餐台)A1 (新餐台)A2"};
    // Queue gets three lines but the ticket counts two, because beer's category is excluded. The
    // table text of the news is printed, while xpdl_ctmc keeps the bill's own A1.
    KitchenTickets(dm.login, dm.printer).Queue(change, bill, news);
    // This transaction is not committed, so the rows are read through it.
    const QString text = change.Value("select xpdl_dynr from c_xpdl");
    EXPECT_TRUE(text.contains("(3)宫保鸡丁") && text.contains("(0)家常菜") && text.contains("共2项") &&
                text.contains("餐台:(原餐台)A1 (新餐台)A2"))
        << text.toStdString();
    EXPECT_EQ(change.Value("select concat(xpdl_xpys, xpdl_ctmc, xpdl_czy, xpdl_yyzdmc) from c_xpdl"),
              "58mm小票样式A1admin默认营业站点");
    // When the excluded dish is the only one, no ticket is queued at all, not even an empty one.
    EXPECT_TRUE(KitchenTickets(dm.login, dm.printer).Queue(change, bill, {.title = "增菜", .lines = {beer}}).empty());
}
