#pragma once

#include "rules/setup_row.h"

#include <QDateTime>

#include <vector>

// Expired: their table isn't held any more, but the guests may still come.
enum class BookingState { Expected = 0, Expired = 1, Cancelled = 2, Seated = 3 };

// c_ydcp: a dish that is ordered with a booking.
struct BookedDish {
    SeenRow dish;
    Quantity quantity;
    Money price;
    QString note;
    QString name, unit;
    bool priceWasAgreed = false; // else the menu of their table says the price

    bool operator==(const BookedDish &) const = default;
};

struct BookedTable {
    QString code, name, type;
    int seats = 0;
    qint64 id = 0;
};

// c_ydxx: who comes when. It is stored once for each of its tables, with the guests and the deposit of the whole.
struct Booking {
    SeenRow row; // its number ydxx_id; new without an id
    QString customer = "默认客户";
    QString phone;
    QString mealPeriod; // its name
    QString arrival;    // "yyyy-mm-dd hh:mm"
    int guests = 0;
    // So long before the arrival the tables are shown as reserved, and so long after it they are held.
    int minutesHeld = 30;
    Money deposit;
    QString salesEmployee; // his name
    QString note;
    BookingState state = BookingState::Expected;
    std::vector<BookedTable> tables; // a stored one is read and changed table by table
    std::vector<BookedDish> dishes;

    QString Day() const { return arrival.left(10); }
    QString Time() const { return arrival.mid(11, 5); }
};
