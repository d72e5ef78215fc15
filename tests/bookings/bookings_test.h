/*
 * Drives the real main window over a test database, so that a test can act with mouse and keys and
 * then compare what the tables hold. The window is built on the first call of Main(), also when it
 * is reached through View(), while Book() and States() go straight to the database. A test can
 * therefore prepare rows first and let the board load them when it opens.
 */
#pragma once

#include "bookings/board/board_pane.h"
#include "bookings/tfmain.h"
#include "tests/support/hands.h"
#include "tests/support/mouse.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabBar>
#include <QTest>

namespace bookings {

// The reservation desk's main window on the demonstration restaurant.
class BookingsTest : public DataModuleTest {
protected:
    BookingsTest() : DataModuleTest(TestDatabase::Demonstration, &boxes_) { LimitWindowsTo({1280, 720}); }

    TFmain &Main()
    {
        if (!main_) {
            main_ = std::make_unique<TFmain>();
            main_->show();
            main_->activateWindow();
            EXPECT_TRUE(QTest::qWaitForWindowActive(main_.get()));
            main_->findChild<QTabBar *>()->setCurrentIndex(0); // breakfast of today, whatever the clock says
            Type(*main_, "预订时间从", Today().toString(Qt::ISODate));
            Press(*main_, Qt::Key_F5);
        }
        return *main_;
    }
    BoardView &View() { return Main().Board().View(); }

    // Returns the new row's ydxx_id. The arrival stays 08:00 tomorrow whatever period is passed.
    QString Book(const QString &table, const QString &period = "早餐")
    {
        return BookingEntry(dm.db, BookedFrom::Board)
            .SaveNewBooking({.customer = "王先生",
                             .phone = "10000000001",
                             .mealPeriod = period,
                             .arrival = tomorrow + " 08:00",
                             .tables = {{table, table}}});
    }
    // How a question names whom it means.
    static QString Whose(const QString &customer, const QString &table, const QString &arrival)
    {
        return "客户[" + customer + "]，餐台[" + table + "]，预抵时间" + arrival + "。";
    }
    QString States()
    {
        return Value("select string_agg(concat(ydxx_ctbh, ':', ydxx_zt), ' ' order by id) from c_ydxx");
    }

    const QString tomorrow = QDate::currentDate().addDays(1).toString(Qt::ISODate);

private:
    BoxPrompts boxes_;
    // Declared after boxes_, so the window is destroyed while the prompts still exist.
    std::unique_ptr<TFmain> main_;
};

// A place is a table and a day, both counted from zero: {0, 1} is A1 tomorrow on a board that
// starts today.
inline void ClickPlace(BoardView &view, BoardView::Place place, Qt::MouseButton button)
{
    ClickAt(*view.viewport(), view.RectOf(place).center(), button);
}

inline void DoubleClickPlace(BoardView &view, BoardView::Place place)
{
    DoubleClickAt(*view.viewport(), view.RectOf(place).center());
}

} // namespace bookings
