/*
 * Times the booking desk on one main window: redrawing the board, clicking on a cell, opening its
 * dialogs and saving bookings. The saving comes last, so the bookings it leaves behind do not
 * weigh on the lines before it.
 */
#include "bookings/board/tf_yd_ftll.h"
#include "bookings/entry/tf_yd_add.h"
#include "tests/bench/bench.h"
#include "tests/bookings/bookings_test.h"

namespace bookings {

using ReservationDesk = BookingsTest;

TEST_F(ReservationDesk, Boards)
{
    TFmain &main = Main();
    Measure("booking board, 200 tables, 30 days", Limit::Screen, [&] { main.Board().Refresh(); });
    int line = 0;
    Measure("click on a cell", Limit::Key,
            [&] {
                // The first coordinate moves on before each click, 1, 2 and so on to 7, then 0, so
                // the wait cannot end at the cell that the previous click made current.
                ClickPlace(View(), {++line % 8, 1}, Qt::LeftButton);
            },
            {.until = [&] {
                return View().Current() == BoardView::Place{line % 8, 1};
            }});

    for (const auto &[what, key] :
         {std::pair{"table-status board", Qt::Key_F6}, {"list of bookings", Qt::Key_F3}, {"new booking", Qt::Key_F2}})
        MeasureOpening(what, Limit::Screen, [&, key = key] {
            StartClockIn(main);
            Press(main, key);
        });
    MeasureOpening("new booking for a caller", Limit::Screen, [&] { main.Board().AddBookingFor("13000000007"); });

    QDate day = QDate::currentDate().addYears(1);
    Measure("saving a booking of two tables with 10 dishes", Limit::Saving, [&] {
        // Each run books the day after the previous one, starting a year and a day ahead, since
        // the same two tables are taken on the days already used.
        Booking booking = BookingAt("晚餐", day = day.addDays(1), {{"T1", "大厅1号"}, {"T2", "大厅2号"}});
        booking.phone = "13000000007";
        for (int dish = 1; dish <= 10; ++dish)
            booking.dishes.push_back({{"P" + QString::number(dish)}, Quantity("1"), Money("10")});
        WhenShown<TF_yd_add>([](QWidget &dialog) {
            StartClockIn(dialog);
            Press(dialog, Qt::Key_F5);
        });
        EXPECT_TRUE(TF_yd_add(booking, BookedFrom::Board).Run());
    });
}

} // namespace bookings
