#include "bookings/board/board_pane.h"
#include "bookings/board/tf_yd_ftll.h"
#include "bookings/entry/tf_yd_add.h"
#include "core/tdm.h"
#include "tests/bench/bench.h"

#include <QApplication>

namespace {

void Show(QWidget &&window)
{
    window.show();
    QApplication::processEvents();
}

} // namespace

void MeasureBookings(Bench &bench, tdm &dm)
{
    dm.db.ExecuteScript(
        "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_lxdh, ydxx_ydsd, ydxx_ydsj) "
        "select 'N' || n, 'T' || n % 180 + 1, 13000000000 + n, '早餐', to_char(current_date + 1 + n % 29, 'YYYY-MM-DD 08:00') "
        "from generate_series(1, 2000) n; analyze c_ydxx");
    bookings::BoardPane board;
    board.resize(1366, 700);
    board.show();
    bench.Measure("booking board, 30 days", 85, [&] {
        board.Refresh();
        QApplication::processEvents();
    });
    bench.Measure("table-status board, 30 days", 85, [] { Show(bookings::TF_yd_ftll()); });
    bench.Measure("booking dialog for a caller", 85, [] { Show(bookings::TF_yd_add({.ydxx_lxdh = "13000000007"}, BookedFrom::Board)); });

    QDate day = QDate::currentDate().addYears(1);
    const auto book = [&] {
        day = day.addDays(1);
        Booking booking = bookings::BookingAt("晚餐", day, {{"T1", "T1"}, {"T2", "T2"}});
        booking.dishes.assign(10, {"P1", Money("1"), Money("10")});
        BookingEntry(dm.db, BookedFrom::Board).SaveNewBooking(booking);
    };
    bench.Measure("booking of two tables with dishes", 32, book, {.commits = true});
}
