#pragma once

#include "core/database.h"
#include "core/date_range.h"
#include "rules/bookings/booking.h"
#include "rules/bookings/booking_periods.h"

#include <map>

// Which table is free, occupied or booked: a line for each table and meal period, a cell in it for each day.
class BookingBoard {
public:
    struct Question {
        DateRange days;
        QStringList periods;  // names
        QString tableType;    // code; empty: all
        RunningMeal now = {}; // at which occupied tables are marked; without a name they aren't
    };
    struct Line {
        BookedTable table;
        QString period;
    };
    enum class State { Free, Occupied, Booked, JustCancelled };
    struct Cell {
        State state = State::Free;
        QString moment; // of the opening, or of the arrival
        SeenRow booking = {};
        QString customer = {}, phone = {};
        int guests = 0;

        QString Time() const { return moment.mid(11, 5); }
    };

    BookingBoard() = default;
    BookingBoard(Sql &sql, const Question &question); // two statements

    const std::vector<Line> &Lines() const { return lines_; }
    int DayCount() const { return dayCount_; }
    QDate Day(int day) const { return firstDay_.addDays(day); }
    Cell At(int line, int day) const;
    void MarkCancelled(const SeenRow &booking);

private:
    void Put(int line, QDate day, const Cell &cell);

    QDate firstDay_;
    int dayCount_ = 0;
    std::vector<Line> lines_;
    std::map<std::pair<int, int>, Cell> cells_; // by line and day; those that aren't free
};

// The tables that guests can book, type after type: ctxx_bh, ctxx_mc, ctxx_rnrs, ctlx_bh, ctlx_mc, and whether it is
// `occupied` and `since` when.
Rows BookableTables(Sql &sql, const QString &tableType = {});
BookedTable BookedTableOf(const Row &table);
