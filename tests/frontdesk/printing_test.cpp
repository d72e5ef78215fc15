/*
 * Runs the commands that print for guests and checks which files come out. The fixture opens a
 * bill with a prepayment on A1 and points the printer at a folder, so that a print job becomes a
 * file whose name tells its kind and number. The tests compare the whole folder, which fills up
 * over the course of a test.
 */
#include "devices/printing/printers.h"
#include "screens/table_service/tfdeposit.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/eventually.h"
#include "ui/lists/grid.h"

#include <QDir>

namespace {

// What guests get in their hands, from the commands that print it.
class PrintingTest : public FrontDeskTest {
protected:
    PrintingTest()
    {
        dm.printer.WriteNumber("one", "printtype", 1);
        dm.printer.WriteText("one", "printer", folder.path() + "/paper/");
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_yjje) select 'KD1', ctxx_bh, ctxx_mc, 100 "
            "from c_ctxx where ctxx_mc = 'A1'");
    }
    QString Printed()
    {
        // The folder is read only after the printers have finished, or a job still under way would
        // be missed.
        EXPECT_TRUE(Printers::WaitUntilIdle(5000));
        return QDir(folder.path() + "/paper").entryList(QDir::Files, QDir::Name).join(' ');
    }
};

} // namespace

TEST_F(PrintingTest, BillsAndPrepayments)
{
    RunAt("A1", TableCommand::PrintConsumption);
    EXPECT_EQ(Printed(), "settlement_pos-1.bin");
    RunAt("A1", TableCommand::PrintPrepayment);
    EXPECT_EQ(Printed(), "deposit_bill-1.bin settlement_pos-1.bin");
}

TEST_F(PrintingTest, APrepaymentPrintsItsReceiptWhenThatIsTicked)
{
    // The box is clicked in the second round only. The first prints nothing, the second and third
    // one receipt each, which makes two files.
    for (const bool ticksIt : {false, true, false}) {
        WhenShown<tfdeposit>([=](tfdeposit &form) {
            if (ticksIt) Click(form, "自动打印宾客预付押金收据");
            SavePicture(form, "tfdeposit");
            Press(form, Qt::Key_F5);
        });
        RunAt("A1", TableCommand::Prepay);
    }
    EXPECT_EQ(Printed(), "deposit_bill-1.bin deposit_bill-2.bin") << "the tick stays";
    EXPECT_TRUE(dm.tempsetup.Flag("setup", "print_deposit_bill)"));
}

TEST_F(PrintingTest, TheLatestSettlementsCanBePrintedAgain)
{
    dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_czy) values ('JZ1', $1)", dm.login.OperatorName);
    TFmain &main = Main();
    Click(main, "最近账单");
    auto *grid = static_cast<Grid *>(main.findChild<QWidget *>("settlements"));
    // The list may fill after the click, and the menu needs a current row. ASSERT ends the test
    // here if none appears.
    ASSERT_TRUE(Eventually([&] { return grid->Current().has_value(); }));
    ClickInMenu(*grid, "补打结账单");
    EXPECT_EQ(Printed(), "settlement_pos-1.bin");
}
