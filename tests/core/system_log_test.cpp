/*
 * Checks the rows that the system log adds to c_xtrz: who did what, at which station and computer,
 * and how a change is put into words. Each test writes through the log and reads the row back.
 */
#include "core/system_log.h"

#include "core/this_computer.h"
#include "tests/support/test_database.h"

TEST_F(DataModuleTest, TheSystemLogSaysWhoDidWhatWhere)
{
    const QString before = QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm");
    WriteSystemLog(" 宾客开台 ", "餐台：A1,备注：O'Brien ", frontDeskLogModule);
    const Row row = *dm.db.First("select * from c_xtrz");
    // Year-first text sorts by time, so the comparison holds even if the minute changes in
    // between.
    EXPECT_TRUE(row.Text("xtrz_rq") >= before && row.Text("xtrz_rq").size() == 16);
    EXPECT_EQ(row.Text("xtrz_lx"), "宾客开台");
    EXPECT_EQ(row.Text("xtrz_nr"), "餐台：A1,备注：O'Brien");
    EXPECT_EQ(row.Text("xtrz_czy") + row.Text("xtrz_yyzdmc") + row.Text("xtrz_rjmc") + row.Text("xtrz_mkmc"),
              "admin默认营业站点餐饮管理前台营业");
    EXPECT_EQ(row.Text("xtrz_jsjmc"), GetComputerNameText());
}

TEST_F(DataModuleTest, AChangeIsLoggedWithWhatWasAndWhatIs)
{
    const auto log = [&](const std::vector<ChangedValue> &values) {
        Transaction change(dm.db);
        LogChange(change, "修改价格", "菜品[鲈鱼]", values, frontDeskLogModule);
        change.Commit();
    };
    // Equal values are skipped, and so are those that differ in trailing spaces; with nothing
    // left, no row is written.
    log({{"单价", Money("102"), Money("102")}, {"备注", "少油 ", "少油"}});
    EXPECT_EQ(dm.db.Value("select count(*) from c_xtrz"), "0") << "nothing changed";
    // The unit stays out because it is the same, and the emptied phone number is shown as 现无.
    log({{"单价", Money("102"), Money("10")}, {"单位", "斤", "斤"}, {"手机", "138", ""}});
    EXPECT_EQ(dm.db.Value("select xtrz_nr from c_xtrz"), "菜品[鲈鱼]，单价：原102.00元，现10.00元，手机：原138，现无");
}
