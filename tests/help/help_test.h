#pragma once

#include "core/schema_upgrade.h"
#include "tests/support/books.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

// Does what the pages of the help book tell, on the living demonstration. dev/help_book keeps the pictures for them.
class HelpTest : public DataModuleTest {
protected:
    HelpTest() : DataModuleTest(TestDatabase::Demonstration, &boxes_)
    {
        BringDemonstrationToLife(dm.db, QDateTime::currentDateTime());
    }
    void TearDown() override { EXPECT_EQ(Books(dm.db).Disagreements().toStdString(), ""); }

    // What is done in the window that opens next.
    static void InNextWindow(std::function<void(QWidget &window)> act) { WhenShown<QDialog>(std::move(act)); }
    static void ConfirmNextWindow()
    {
        InNextWindow([](QWidget &window) { Press(window, Qt::Key_F5); });
    }
    static void LookAtNextWindow(const QString &picture)
    {
        InNextWindow([=](QWidget &window) {
            SavePicture(window, picture);
            Press(window, Qt::Key_Escape);
        });
    }
    // Where the focus is.
    static void Enter(QWidget &window, const QString &keys = {})
    {
        QTest::keyClicks(window.focusWidget(), keys);
        Press(window, Qt::Key_Return);
    }
    static void Show(QWidget &window)
    {
        window.showNormal();
        window.resize(1280, 720);
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }

private:
    BoxPrompts boxes_;
};
