#include "core/system_log.h"

#include "core/this_computer.h"
#include "tests/support/test_database.h"

TEST_F(DataModuleTest, TheSystemLogSaysWhoDidWhatWhere)
{
    const QString before = QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm");
    WriteSystemLog(" 宾客开台 ", "餐台：A1,备注：O'Brien ", frontDeskLogModule);
    const Row row = *dm.db.First("select * from c_xtrz");
    EXPECT_TRUE(row.Text("xtrz_rq") >= before && row.Text("xtrz_rq").size() == 16);
    EXPECT_EQ(row.Text("xtrz_lx"), "宾客开台");
    EXPECT_EQ(row.Text("xtrz_nr"), "餐台：A1,备注：O'Brien");
    EXPECT_EQ(row.Text("xtrz_czy") + row.Text("xtrz_yyzdmc") + row.Text("xtrz_rjmc") + row.Text("xtrz_mkmc"),
              "admin默认营业站点餐饮管理前台营业");
    EXPECT_EQ(row.Text("xtrz_jsjmc"), GetComputerNameText());
}
