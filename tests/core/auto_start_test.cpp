#include "core/auto_start.h"

#include "core/settings.h"

#include <QDir>
#include <QScopeGuard>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(AutoStart, ATrialCopyLeavesTheInstalledSuitesEntryAlone)
{
    const QTemporaryDir configuration, installed, trial;
    const auto restore = qScopeGuard([folder = ProgramFolder(), home = qgetenv("XDG_CONFIG_HOME")] {
        SetProgramFolder(folder);
        qputenv("XDG_CONFIG_HOME", home);
    });
    qputenv("XDG_CONFIG_HOME", configuration.path().toUtf8());

    SetProgramFolder(installed.path());
    SetAutoStart("dbwarden", "数据库服务管理", true);
    SetProgramFolder(trial.path());
    EXPECT_FALSE(HasAutoStart("dbwarden"));
    SetAutoStart("dbwarden", "数据库服务管理", true);
    SetAutoStart("dbwarden", "数据库服务管理", false);

    const QFileInfoList entries = QDir(configuration.filePath("autostart")).entryInfoList({"*.desktop"});
    ASSERT_EQ(entries.size(), 1);
    QFile entry(entries.front().filePath());
    ASSERT_TRUE(entry.open(QFile::ReadOnly));
    EXPECT_TRUE(entry.readAll().contains("Exec=\"" + installed.filePath("dbwarden").toUtf8() + '"'));
}
