/*
 * Opens the dialog for choosing a new file under a temporary home and checks the folder it starts
 * in, the name it proposes and that the entry shown can be neither deleted nor renamed. The
 * handler given to WhenShown must be in place before ChooseNewFile, which returns only after the
 * dialog has closed.
 */
#include "ui/forms/file_choice.h"

#include "tests/support/hands.h"

#include <QAction>
#include <QDir>
#include <QFileDialog>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTreeView>

#include <gtest/gtest.h>

TEST(FileChoice, NothingIsDeletedOrRenamedInIt)
{
    const QTemporaryDir home;
    QDir(home.path()).mkpath("Documents/MSDE");
    const QByteArray before = qgetenv("HOME");
    qputenv("HOME", home.path().toUtf8());
    WhenShown<QFileDialog>([](QFileDialog &dialog) {
        EXPECT_EQ(dialog.directory().dirName(), "Documents");
        EXPECT_TRUE(dialog.findChild<QLineEdit *>()->text().startsWith("已结账单列表 2"));
        auto *files = dialog.findChild<QTreeView *>();
        // Qt's file model fills in the background, so the row may arrive after the dialog does.
        ASSERT_TRUE(QTest::qWaitFor([&] { return files->model()->rowCount(files->rootIndex()) == 1; }));
        const QModelIndex folder = files->model()->index(0, 0, files->rootIndex());
        EXPECT_FALSE(folder.flags() & Qt::ItemIsEditable);
        EXPECT_TRUE(QDate::fromString(folder.siblingAtColumn(3).data().toString().left(10), Qt::ISODate).isValid());
        for (const char *name : {"qt_delete_action", "qt_rename_action"})
            EXPECT_FALSE(dialog.findChild<QAction *>(name)->isEnabled()) << name;
        files->setCurrentIndex(folder);
        files->setFocus();
        SavePicture(dialog, "file_choice");
        // If Delete worked here, the folder would be missing in the last check of the test.
        Press(dialog, Qt::Key_Delete);
        Press(dialog, Qt::Key_Escape);
    });
    EXPECT_EQ(ChooseNewFile("请选择", "*.xls", NameWithDay("已结账单列表 ")), "");
    EXPECT_TRUE(QDir(home.filePath("Documents/MSDE")).exists());
    qputenv("HOME", before);
}
