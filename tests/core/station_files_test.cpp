#include "core/settings.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class StationFilesTest : public testing::Test {
protected:
    StationFilesTest() { SetProgramFolder(folder_.path()); }
    ~StationFilesTest() override { SetProgramFolder({}); }

    // All but the programs.
    int Install() const
    {
        const QString build = QCoreApplication::applicationDirPath() + "/..";
        return QProcess::execute("cmake", {"--install", build, "--component", "shipped", "--prefix", folder_.path()});
    }

    const QTemporaryDir folder_;
};

} // namespace

TEST_F(StationFilesTest, ThoseWithPasswordsAreClosedToOtherUsers)
{
    ASSERT_EQ(Install(), 0);
    for (const char *name : {"DataServer.ini", "SysSetup.ini", "printer.ini"}) {
        Settings(name).WriteText("any", "Pass", "secret");
        EXPECT_FALSE(QFile::permissions(folder_.filePath(name)) & (QFile::ReadGroup | QFile::ReadOther)) << name;
    }
}

TEST_F(StationFilesTest, AnUpdateKeepsWhatTheOwnerChangedAndAddsWhatIsMissing)
{
    ASSERT_EQ(Install(), 0);
    Settings("printer.ini").WriteText("one", "printer", "front");
    ASSERT_TRUE(QFile::resize(folder_.filePath("report/settlement.rgf"), 10));
    ASSERT_TRUE(QFile::remove(folder_.filePath("report/deposit.rgf")));

    ASSERT_EQ(Install(), 0);
    EXPECT_EQ(Settings("printer.ini").Text("one", "printer"), "front");
    EXPECT_EQ(QFile(folder_.filePath("report/settlement.rgf")).size(), 10);
    EXPECT_TRUE(QFile::exists(folder_.filePath("report/deposit.rgf")));
}
