/*
 * Checks the files that are installed next to the programs, by running the real cmake install into
 * a temporary folder. One test looks at who may read the files that hold passwords, the other at
 * what a second install does to files that were changed, lost or left alone.
 */
#include "core/settings.h"

#include <QCoreApplication>
#include <QCryptographicHash>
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
        // The test program lies one level below the build folder, which is what cmake needs to
        // install from.
        const QString build = QCoreApplication::applicationDirPath() + "/..";
        return QProcess::execute("cmake", {"--install", build, "--component", "shipped", "--prefix", folder_.path()});
    }
    void Write(const QString &name, const QByteArray &content) const
    {
        QFile file(folder_.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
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

        // As if it was copied from a stick.
        QFile::setPermissions(folder_.filePath(name), QFile::ReadOwner | QFile::WriteOwner | QFile::ReadOther);
        // Reading is what closes the file to others again, so it has to come before the
        // permissions are checked.
        EXPECT_EQ(Settings(name).Text("any", "Pass"), "secret");
        EXPECT_FALSE(QFile::permissions(folder_.filePath(name)) & QFile::ReadOther) << name;
    }
}

TEST_F(StationFilesTest, AnUpdateKeepsWhatTheOwnerChangedAndAddsWhatIsMissing)
{
    ASSERT_EQ(Install(), 0);
    Settings("printer.ini").WriteText("one", "printer", "front");
    // A file cut to 10 bytes stands for one the owner edited: it no longer matches its recorded
    // hash and must be kept.
    ASSERT_TRUE(QFile::resize(folder_.filePath("report/settlement.rgf"), 10));
    ASSERT_TRUE(QFile::remove(folder_.filePath("report/deposit.rgf")));
    const QByteArray older = "an older template that nobody touched";
    Write("report/onduty.rgf", older);
    // The recorded hash matches the older content, which marks the file as untouched, so the
    // install may replace it. The template it brings has to be longer than these 37 bytes.
    Write(".shipped/report/onduty.rgf.sha256", QCryptographicHash::hash(older, QCryptographicHash::Sha256).toHex());

    ASSERT_EQ(Install(), 0);
    EXPECT_EQ(Settings("printer.ini").Text("one", "printer"), "front");
    EXPECT_EQ(QFile(folder_.filePath("report/settlement.rgf")).size(), 10);
    EXPECT_TRUE(QFile::exists(folder_.filePath("report/deposit.rgf")));
    EXPECT_GT(QFile(folder_.filePath("report/onduty.rgf")).size(), older.size());
}
