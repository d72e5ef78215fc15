/*
 * Checks the lock that tells the first start of a program from later ones, and the words that
 * later starts send to it. The lock depends on the program folder together with the name, so each
 * test works in its own temporary folder.
 */
#include "core/single_instance.h"

#include "core/settings.h"
#include "tests/support/eventually.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

class SingleInstanceTest : public testing::Test {
protected:
    void SetUp() override { SetProgramFolder(folder_.path()); }
    void TearDown() override { SetProgramFolder(before_); }

    // Initialised before SetUp changes the folder, so TearDown can put the old one back.
    const QString before_ = ProgramFolder();
    QTemporaryDir folder_;
};

TEST_F(SingleInstanceTest, BelongsToFolderAndProgram)
{
    EXPECT_FALSE(SingleInstance::Runs("MSDE/dbwarden"));
    const SingleInstance first("MSDE/dbwarden");
    EXPECT_TRUE(first.IsFirst());
    EXPECT_TRUE(SingleInstance::Runs("MSDE/dbwarden"));
    EXPECT_FALSE(SingleInstance("MSDE/dbwarden").IsFirst());
    EXPECT_TRUE(SingleInstance("frontdesk").IsFirst());

    QDir(folder_.path()).mkdir("MSDE");
    // Folder and name together still lead to MSDE/dbwarden, so the lock taken above is found by
    // the shorter name.
    SetProgramFolder(folder_.filePath("MSDE/"));
    EXPECT_TRUE(SingleInstance::Runs("dbwarden")) << "the program itself knows its folder, its siblings the path to it";
    SetProgramFolder("/");
    EXPECT_FALSE(SingleInstance::Runs("MSDE/dbwarden")) << "another copy of the suite";
}

TEST_F(SingleInstanceTest, HearsWhatLaterStartsAreFor)
{
    SingleInstance first("guide");
    std::vector<QStringList> heard;
    first.Hear([&](const QStringList &words) { heard.push_back(words); });
    SingleInstance::Tell("guide", {"结账", "frontdesk"});
    SingleInstance::Tell("guide");
    SingleInstance::Tell("frontdesk", {"nobody is there"});
    // Words arrive with a delay, so the test waits for both messages; the one told to frontdesk
    // must not be among them.
    EXPECT_TRUE(Eventually([&] { return heard.size() == 2; }));
    EXPECT_EQ(heard, (std::vector<QStringList>{{"结账", "frontdesk"}, {}}));
}

TEST_F(SingleInstanceTest, VanishesWithAKilledProcess)
{
    const pid_t child = fork();
    if (child == 0) {
        const SingleInstance lock("frontdesk");
        // SIGKILL ends the child here without running the destructor, so the lock has to disappear
        // with the process.
        pause();
    }
    // Waits up to 500 times 10 ms, five seconds, for the child to take its lock.
    for (int i = 0; i < 500 && !SingleInstance::Runs("frontdesk"); ++i) usleep(10'000);
    EXPECT_FALSE(SingleInstance("frontdesk").IsFirst());
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    EXPECT_TRUE(SingleInstance("frontdesk").IsFirst());
}
