/*
 * Runs this test program a second time as a separate process, so that two stations share one
 * database. The child logs in, locks A2, marks A1 and reports "ready"; the parent then checks what
 * it can see and do, kills the child and expects the lock and the login to be released.
 */
#include "core/presence.h"
#include "frontdesk/map/table_view.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QProcess>
#include <QtTest/QTest>

namespace {

// This program once more, as another till on the same database: it does what "DISABLED_…" says and then waits.
class OtherStation {
public:
    OtherStation(const QString &test, const QString &folder)
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("STATION_FOLDER", folder);
        process_.setProcessEnvironment(environment);
        process_.start(QCoreApplication::applicationFilePath(),
                       {"--gtest_also_run_disabled_tests", "--gtest_filter=AnotherTill.DISABLED_" + test});
        // Output is gathered until "ready" has come, as one read may bring just part of it. Each
        // wait lasts at most 20 seconds.
        while (!output_.contains("ready") && process_.waitForReadyRead(20000))
            output_ += process_.readAllStandardOutput();
        EXPECT_TRUE(output_.contains("ready")) << output_.toStdString();
    }
    ~OtherStation() { Kill(); }

    void Kill()
    {
        process_.kill();
        process_.waitForFinished();
    }

private:
    QProcess process_;
    QByteArray output_;
};

TEST(AnotherTill, DISABLED_WorksOnATable)
{
    SetProgramFolder(qEnvironmentVariable("STATION_FOLDER"));
    BoxPrompts prompts;
    tdm dm(MakeConnection(ConnectionSettings::Read()), prompts);
    ASSERT_TRUE(CheckLoginPresence(dm.db, "小张", "0002", frontDeskModule));
    // The lock is kept in a named variable so that it lasts through the wait below.
    const TableLock lock = TableLock::Take("A2");
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3 where ctxx_mc = 'A1'");
    // Output to a pipe is buffered; without the flush the parent would wait in vain.
    printf("ready\n"), fflush(stdout);
    QTest::qWait(60000);
}

class TwoStationsTest : public FrontDeskTest {};

TEST_F(TwoStationsTest, SeeEachOtherAndKeepOffEachOthersTables)
{
    TFmain &main = Main();
    OtherStation other("WorksOnATable", folder.path());

    main.RefreshTableMap();
    Type(main, "Edit1", "A1");
    Press(main, Qt::Key_Return); // a dirty table isn't opened
    EXPECT_EQ(main.Map().Current().state, TableState::Dirty);

    ExpectBox("当前操作终止！<br>其他操作员正在对餐台[A2]进行操作。");
    Type(main, "Edit1", "A2");
    Press(main, Qt::Key_Return);
    EXPECT_FALSE(CheckLoginPresence(dm.db, "小张", "0002", frontDeskModule));

    other.Kill(); // as when the power goes: nothing it held stays behind
    // The database may notice the broken connection a little later, so the lock gets two seconds
    // to go.
    EXPECT_TRUE(QTest::qWaitFor([] { return !LockTable("A2", LockMode::Test, false); }, 2000));
    EXPECT_TRUE(CheckLoginPresence(dm.db, "小张", "0002", frontDeskModule));
}

} // namespace
