/*
 * Runs the built dbwarden as a separate process in the temporary suite folder and checks what
 * becomes of its engine when the program is terminated, is killed or loses its folder. The two
 * processes share only Sys_Setup.ini: the test writes the port there, and Engine() reads back the
 * socket folder to find the engine.
 */
#include "dbwarden/engine_process.h"
#include "tests/dbwarden/suite_folder.h"

#include <QCoreApplication>
#include <QDir>

// The program itself, as dbrelay or the desktop starts it.
class ProgramTest : public SuiteFolderTest {
protected:
    ProgramTest()
    {
        const QString built = QCoreApplication::applicationDirPath() + "/../suite/MSDE/dbwarden",
                      program = ProgramFolder() + "/dbwarden";
        EXPECT_TRUE(QFile::copy(built, program)) << "not built: " << qPrintable(built);
        Settings("Sys_Setup.ini").WriteNumber("SQLServer", "Port", port_);
        dbwarden_.setProgram(program);
    }

    std::optional<EngineProcess> Engine() const
    {
        // Read anew on each call, since the setting is filled in by the other process after its
        // start.
        return EngineProcess::Find(QString::fromUtf8(Settings("Sys_Setup.ini").Bytes("SQLServer", "socket")));
    }

    void StartAndWaitForEngine()
    {
        dbwarden_.start();
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_TRUE(WaitFor([this] { return Engine() && Engine()->acceptsConnections; }));
    }

    QProcess dbwarden_;
};

TEST_F(ProgramTest, StopsTheEngineWhenTheSystemEnds)
{
    StartAndWaitForEngine();
    dbwarden_.terminate();
    EXPECT_TRUE(dbwarden_.waitForFinished());
    EXPECT_EQ(dbwarden_.exitStatus(), QProcess::NormalExit);
    EXPECT_EQ(dbwarden_.exitCode(), 0);
    EXPECT_FALSE(Engine());
}

TEST_F(ProgramTest, EndsWithItsFolder)
{
    StartAndWaitForEngine();
    // Noted beforehand, because the setting that Engine() reads disappears with the folder.
    const int engine = Engine()->pid;
    QDir(ProgramFolder()).removeRecursively();
    EXPECT_TRUE(dbwarden_.waitForFinished());
    EXPECT_FALSE(QFile::exists(QString("/proc/%1").arg(engine)));
    QDir().mkdir(ProgramFolder()); // or its data under /var/lib wouldn't be found and removed
}

TEST_F(ProgramTest, TakesOverTheEngineOfAKilledOne)
{
    StartAndWaitForEngine();
    // SIGKILL can't be handled, so the program has no chance to stop its engine.
    dbwarden_.kill();
    dbwarden_.waitForFinished();
    ASSERT_TRUE(Engine());
    const int pid = Engine()->pid;

    Instance next;
    StartAndWait(next);
    // The same pid shows that the running engine was taken over and not replaced.
    EXPECT_EQ(Engine()->pid, pid);
    next.Stop();
    EXPECT_FALSE(Engine());
    StartAndWait(next);
}
