/*
 * Checks that the log row for a changed setting is written in the same transaction as the change,
 * or together with the files. A SettingLog waits in its scope until a change commits, which then
 * writes its text once.
 */
#include "core/setting_log.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

class SettingLogTest : public DataModuleTest {
protected:
    QString Logged() { return Value("select coalesce(string_agg(xtrz_nr, ' ' order by id), '') from c_xtrz"); }
};

TEST_F(SettingLogTest, ItsRowTravelsWithTheChangeAndSharesItsFate)
{
    const auto rename = [this](const QString &name) {
        Transaction change(dm.db);
        change.Execute("update c_xtxx set xtxx_dwmc = $1", name);
        change.Commit();
    };
    // The number of statements without a log is the baseline; the same rename under a log must not
    // need more.
    const int trips = Statements([&] { rename("柳岸"); });
    {
        const SettingLog log("修改企业信息", "，企业名称：原柳岸，现东篱");
        // The failed transaction leaves no row and does not use up the log, so the next commit
        // still writes it.
        EXPECT_ANY_THROW({
            Transaction change(dm.db);
            change.Execute("select 1 / 0");
        });
        EXPECT_EQ(Logged(), "");
        EXPECT_EQ(Statements([&] { rename("东篱"); }), trips);
        rename("柳岸");
        EXPECT_EQ(Logged(), "企业名称：原柳岸，现东篱") << "once";

        const SettingLog inner("修改企业信息", "");
        rename("东篱");
    }
    rename("柳岸");
    EXPECT_EQ(Logged(), "企业名称：原柳岸，现东篱") << "nothing was changed, or it is no setting";
}

TEST_F(SettingLogTest, AFileIsNotWrittenWithoutItsRow)
{
    const auto store = [](const QString &text) {
        const SettingLog log("修改小票", text);
        StoreInFiles([] { Settings("printer.ini").WriteText("one", "title", "东篱"); });
    };
    // The row is refused for an unknown operator, and the file must then stay unwritten.
    dm.login.OperatorId = 77; // nobody
    EXPECT_NE(RefusalOf([&] { store("标题：东篱"); }), "");
    EXPECT_EQ(Settings("printer.ini").Text("one", "title"), "");
    dm.login.OperatorId = 0;
    store("标题：东篱");
    EXPECT_EQ(Settings("printer.ini").Text("one", "title"), "东篱");
    EXPECT_EQ(Logged(), "标题：东篱");
}
