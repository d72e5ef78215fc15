#include "rules/setup_row.h"
#include "tests/support/test_database.h"

#include <thread>

class SetupRowTest : public DataModuleTest {
protected:
    QString Save(Database &station, const QString &code, const QString &reason)
    {
        Transaction change(station);
        const QString saved = SaveSetupRow(change, "c_tcyy", "tcyy_bh", code, {{"tcyy_mc", reason}});
        change.Commit();
        return saved;
    }
};

TEST_F(SetupRowTest, TwoStationsAddAtTheSameTime)
{
    dm.db.Execute("delete from c_tcyy");
    Transaction first(dm.db);
    EXPECT_EQ(SaveSetupRow(first, "c_tcyy", "tcyy_bh", "", {{"tcyy_mc", "菜凉了"}}), "01");

    QString second;
    std::thread other([&] { second = Save(*database.Connect(), "", "点错了"); }); // draws "01" too, and waits for the first
    const auto watcher = database.Connect();
    while (watcher->Query("select 1 from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'").empty())
        std::this_thread::yield();
    first.Commit();
    other.join();
    EXPECT_EQ(second, "02");
    EXPECT_EQ(Value("select string_agg(tcyy_mc, ',' order by tcyy_bh) from c_tcyy"), "菜凉了,点错了");
}

TEST_F(SetupRowTest, ARowThatAnotherStationDeletedIsNoSuccess)
{
    const QString code = Save(dm.db, "", "等太久");
    EXPECT_EQ(Save(dm.db, code, "等得太久"), code);
    database.Connect()->Execute("delete from c_tcyy where tcyy_bh = $1", code);
    EXPECT_THROW(Save(dm.db, code, "等太久了"), Error);
}
