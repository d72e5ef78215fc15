/*
 * Checks how employees, operators and their groups are stored and when they may not be removed.
 * The tests save through the rules and then read the tables by SQL or through the same class. A
 * record with just a code is added, while one with a row from Seen() is changed, together with the
 * state it had before. Removal is refused as long as something refers to the record or an operator
 * is online, and works once that has ended.
 */
#include "core/presence.h"
#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

using StaffTest = DataModuleTest;

TEST_F(StaffTest, AnEmployeeIsFoundByHisMnemonic)
{
    Employees employees(dm.db);
    Employee cook{.row = {"1004"}, .name = "赵师傅", .birthday = "1980-05-01", .servesRooms = false};
    employees.Save(cook);
    // Copied while the row has a code but no id, which is why saving it again further down counts
    // as adding.
    const Employee before = cook;
    cook.row = Seen(dm.db, "c_ygxx", "1004");
    cook.name = "赵大勇";
    cook.state = "停用";
    employees.Save(cook, before);
    // ZDY are the initials of the new name 赵大勇, so the mnemonic follows a change of name.
    EXPECT_EQ(Value("select concat_ws(' ', ygxx_mcjm, ygxx_gzzt, ygxx_csrq, ygxx_sycy, ygxx_sykf) from c_ygxx "
                    "where ygxx_bh = '1004'"),
              "ZDY 停用 1980-05-01 1 0");
    EXPECT_EQ(RefusalOf([&] { employees.Save(before); }), "编号[1004]已经存在。请检查确认！");
    // The second argument is the employee who is being edited, and his own name does not count as
    // taken.
    EXPECT_TRUE(employees.IsNameTaken("赵大勇", "1001"));
    EXPECT_FALSE(employees.IsNameTaken("赵大勇", "1004"));

    employees.Remove(cook.row);
    EXPECT_EQ(RefusalOf([&] { employees.Save(cook, before); }), "该记录已被其他操作员删除，无法保存！");
}

TEST_F(StaffTest, AnEmployeesNewNameReachesHisMembersAndOpenBookings)
{
    // Members and bookings keep the employee's name, not his number, and two employees share this
    // one. Booking 1 is open and booking 2 is not.
    dm.db.ExecuteScript("insert into c_ygxx (ygxx_bh, ygxx_mc) values ('71', '周文'), ('72', '周文');"
                        "update c_hygl set m_yxyg = '周文' where m_kh = '800001';"
                        "insert into c_ydxx (ydxx_id, ydxx_ygmc, ydxx_zt) values ('1', '周文', 0), ('2', '周文', 1)");
    Employees employees(dm.db);
    const auto rename = [&](const char *number, const char *to) {
        const SeenRow row = Seen(dm.db, "c_ygxx", number);
        employees.Save({.row = row, .name = to}, {.row = row, .name = "周文"});
        return Value("select concat_ws(' ', (select m_yxyg from c_hygl where m_kh = '800001'), "
                     "(select string_agg(ydxx_ygmc, ' ' order by ydxx_id) from c_ydxx))");
    };
    EXPECT_EQ(rename("72", "周武"), "周文 周文 周文") << "they may mean the other one";
    // 周文 now means one employee only, so the member and the open booking follow. Booking 2 keeps
    // the name it was made with.
    EXPECT_EQ(rename("71", "周文华"), "周文华 周文华 周文");
}

TEST_F(StaffTest, WhoEarnedSomethingStays)
{
    Employees employees(dm.db);
    // Bills name an employee in three ways: in a list of numbers, by a single number, and by id on
    // a line. The last looks up the id, so he has to be saved before it runs.
    for (const char *use : {"insert into c_bkkd (bkkd_bh, bkkd_fwy) values ('1', '1001,9')",
                            "insert into c_bkkd (bkkd_bh, bkkd_yxygbh) values ('1', '9')",
                            "insert into c_bkkdmx (bkkdmx_jdrid) select id from c_ygxx where ygxx_bh = '9'"}) {
        employees.Save({.row = {"9"}, .name = "小周"});
        const SeenRow waiter = Seen(dm.db, "c_ygxx", "9");
        dm.db.Execute(use);
        EXPECT_EQ(RefusalOf([&] { employees.Remove(waiter); }),
                  "该员工在账单中有业绩记录，删除后无法统计提成，不能删除！<br>"
                  "不再上班时，请在修改窗口把工作状态改为“停用”。");
        // Without the bills he can be removed, which also frees number 9 for the next round.
        dm.db.ExecuteScript("delete from c_bkkd; delete from c_bkkdmx");
        employees.Remove(waiter);
    }
}

TEST_F(StaffTest, WhatSomebodyBelongsToStays)
{
    struct Case {
        GroupedBy kind;
        QString use, refusal;
    };
    const QString used = "该部门信息已经在“营业站点”或“员工信息”设置中被引用，不允许删除！";
    for (const Case &c : {
             Case{GroupedBy::Type, "insert into c_ygxx (ygxx_bh, ygxx_yglxbh) values ('9', $1)",
                  "已经存在属于该类型的员工信息，该员工类型不允许删除！"},
             Case{GroupedBy::Type, "insert into c_ygtc (ygtc_yglxbh) values ($1)",
                  "已经存在该类型员工的提成设置，该员工类型不允许删除！"},
             Case{GroupedBy::Department, "insert into c_ygxx (ygxx_bh, ygxx_ygbmbh) values ('8', $1)", used},
             Case{GroupedBy::Department, "insert into c_yyzd (yyzd_bh, yyzd_ssbmbh) values ('9', $1)", used},
         }) {
        EmployeeGroups groups(dm.db, c.kind);
        const QString code = groups.Save({.name = "后厨"});
        dm.db.Execute(c.use, code);
        EXPECT_EQ(RefusalOf([&] { groups.Remove({code}); }), c.refusal);
        // A group that nobody uses can be deleted, so the refusal above comes from the use.
        const QString free = groups.Save({.name = "采购"});
        groups.Remove({free});
        EXPECT_FALSE(groups.IsNameTaken("采购", ""));
    }
}

TEST_F(StaffTest, AGroupsRightsAreStoredInFull)
{
    OperatorGroups groups(dm.db);
    const RightsByModule some{{Module::Management, "01"},
                              {Module::FrontDesk, "1"},
                              {Module::Members, ""},
                              {Module::Bookings, "001"},
                              {Module::Stock, "1"}};
    const QString code = groups.Save({.name = "传菜", .rights = some});
    // Each character stands for one right. The text is filled up with '0' to 200, so rights that
    // were not mentioned are stored as not given.
    EXPECT_EQ(groups.Rights(code).at(Module::Bookings), QString("001").leftJustified(200, '0'));
    // An unknown group still has an entry for the module, an empty one, so at() does not throw.
    EXPECT_EQ(groups.Rights("nobody").at(Module::Stock), "");

    Operators(dm.db).Save({.row = {"0008"}, .name = "小周", .password = " 123 ", .group = {code}});
    EXPECT_EQ(RefusalOf([&] { groups.Remove({code}); }), "该权限组已经有操作员在使用，不允许删除！");
    ASSERT_TRUE(CheckLoginPresence(dm.db, "小周", "0008", stockModule));
    EXPECT_EQ(RefusalOf([&] { Operators(dm.db).Remove(Seen(dm.db, "c_czy", "0008")); }),
              "该操作员正在使用系统，请在其退出后再删除！");
    // The operator has to be offline before he can be removed, and he has to be gone before his
    // group can.
    LeavePresence(dm.db, "0008", stockModule);
    Operators(dm.db).Remove(Seen(dm.db, "c_czy", "0008"));
    groups.Remove({code});
    EXPECT_EQ(Value("select count(*) from c_czyqxnr where czyqxnr_bh = $1", code), "0");

    // Left by a group that had this code.
    dm.db.Execute("insert into c_czyqxnr (czyqxnr_bh, czyqxnr_kcgl) values ($1, '1111')", code);
    // The test makes sense only if the new group draws the same code and so meets the row left
    // behind. Of its '1111' nothing may remain: "1" for the stock becomes "1000".
    ASSERT_EQ(groups.Save({.name = "洗碗", .rights = some}), code);
    EXPECT_EQ(groups.Rights(code).at(Module::Stock).left(4), "1000");
}

// Rights are compared one by one with those the window was opened with, and only the changed ones
// are written.
TEST_F(StaffTest, ARightThatAnotherStationTookAwayStaysAway)
{
    OperatorGroups groups(dm.db);
    const auto rights = [](const QString &ofFrontDesk) { return RightsByModule{{Module::FrontDesk, ofFrontDesk}}; };
    const SeenRow waiters = Seen(dm.db, "c_czyqx", groups.Save({.name = "传菜", .rights = rights("1111")}));
    groups.Save({waiters, "传菜", "", rights("0111")}, {waiters, "传菜", "", rights("1111")});
    // Its window is older.
    groups.Save({waiters, "传菜", "早班", rights("1110")}, {waiters, "传菜", "", rights("1111")});
    // One window took the first right from 1111 and the older one the fourth. Together that leaves
    // 0110, and the fifth character is filler.
    EXPECT_EQ(groups.Rights(waiters.code).at(Module::FrontDesk).left(5), "01100");
}

TEST_F(StaffTest, APasswordIsKeptAsItsDigest)
{
    Operators operators(dm.db);
    operators.Save({.row = {"0008"}, .name = "小周", .password = " 123 ", .group = {"00010100010001"}});
    // The digest of "123" without the blanks around it.
    EXPECT_EQ(Value("select czy_mm from c_czy where czy_bh = '0008'"), "202cb962ac59075b964b07152d234b70");
    EXPECT_TRUE(operators.PasswordFits("0008", "123"));
    const QString unfit = "密码中含有不能使用的字符，请只使用字母、数字、常用符号和汉字！";
    EXPECT_EQ(RefusalOf([&] { operators.ChangePassword("0008", "비밀번호"); }), unfit);
    EXPECT_EQ(RefusalOf([&] { operators.Save({.row = {"0009"}, .password = "비밀번호"}); }), unfit);
    // The refused change left the old password in place. Had the four characters been turned into
    // question marks before the digest was made, this would fit.
    EXPECT_FALSE(operators.PasswordFits("0008", "????"));
    operators.ChangePassword("0008", "");
    // An empty password is allowed, and a blank is trimmed to the same.
    EXPECT_TRUE(operators.PasswordFits("0008", " "));
    EXPECT_FALSE(operators.PasswordFits("0008", "123"));
    EXPECT_EQ(operators.List("00010100010001").back().Text("czyqx_mc"), "收银员");

    struct Case {
        const char *code, *name;
        bool isBuiltIn;
    };
    // Either the code 0001 or the name admin in any letter case is enough; a longer name that
    // starts with it is not.
    for (const Case &c : {Case{"0001", "老板", true}, Case{"0007", "Admin", true}, Case{"0007", "admin2", false}})
        EXPECT_EQ((Operator{.row = {c.code}, .name = c.name}).IsBuiltIn(), c.isBuiltIn) << c.name;
}

// Whoever has it may clear the log.
TEST_F(StaffTest, NobodyTakesTheNameOfTheAdministrator)
{
    // With this the name admin is no longer in the table, so the refusals below cannot come from a
    // check for duplicate names.
    dm.db.Execute("update c_czy set czy_mc = '老板' where czy_bh = '0001'");
    Operators operators(dm.db);
    const Operator zhang = Operator::From(*dm.db.First("select * from c_czy where czy_bh = '0002'"));
    Operator renamed = zhang;
    renamed.name = "Admin";
    const QString refusal = "名称“admin”只属于系统内置操作员，请使用其它名称！";
    EXPECT_EQ(RefusalOf([&] { operators.Save(renamed, zhang); }), refusal);
    // Blanks around the name and its letter case make no difference, for a new operator as for a
    // renamed one.
    EXPECT_EQ(RefusalOf([&] { operators.Save({.row = {"0009"}, .name = " ADMIN "}); }), refusal);
}
