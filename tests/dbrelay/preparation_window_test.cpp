/*
 * Opens the preparation window in an empty program folder, where it must report a failure, then
 * writes settings for a real database and lets F5 try again. Shows waits for the text of a label,
 * because the result arrives while the window's events are processed.
 */
#include "dbrelay/preparation_window.h"

#include "tests/support/hands.h"
#include "tests/support/test_database.h"

#include <QElapsedTimer>

namespace {

bool Shows(const QWidget &window, const QString &text)
{
    QElapsedTimer time;
    // Events are processed between the looks, otherwise the window could never change its text.
    // After 20 seconds the text counts as missing.
    for (time.start(); !time.hasExpired(20'000); QApplication::processEvents())
        for (const auto *label : window.findChildren<QLabel *>())
            if (label->text() == text) return true;
    return false;
}

} // namespace

TEST(PreparationWindowTest, SaysWhatIsWrongAndTriesAgain)
{
    const TestDatabase database(TestDatabase::Empty);
    const QString before = ProgramFolder();
    const QTemporaryDir folder;
    SetProgramFolder(folder.path());

    PreparationWindow window;
    window.show();
    SavePicture(window, "dbrelay_working");
    EXPECT_TRUE(Shows(window, "数据库没有准备好"));
    SavePicture(window, "dbrelay_failed");

    database.settings.Write();
    Settings("DataServer.ini").WriteText("DataServer", "Database", database.settings.Database);
    Press(window, Qt::Key_F5);
    EXPECT_TRUE(Shows(window, "数据库已就绪"));
    SavePicture(window, "dbrelay_ready");
    SetProgramFolder(before);
}
