#pragma once

#include "core/schema_upgrade.h"
#include "frontdesk/map/table_view.h"
#include "frontdesk/tfmain.h"
#include "tests/support/books.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/lists/card_grid.h"

// Does what the pages of the help book tell, on the living demonstration. dev/help_book keeps the pictures for them.
class HelpTest : public DataModuleTest {
protected:
    HelpTest() : DataModuleTest(TestDatabase::Demonstration, &boxes_)
    {
        BringDemonstrationToLife(dm.db, QDateTime::currentDateTime());
        dm.login.LastHandover = Value("select max(id) from c_jbgl").toLongLong(); // he logs in after all of them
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
    static void Choose(TFmain &desk, const QString &table, Qt::MouseButton button = Qt::LeftButton)
    {
        auto &map = dynamic_cast<CardGrid &>(*desk.findChild<QWidget *>("sb_Table"));
        const auto tables = desk.Map().Shown();
        ClickAt(*map.viewport(),
                map.PlaceOf(int(std::ranges::find(tables, table, &TTableInfo::name) - tables.begin())).center(),
                button);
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
