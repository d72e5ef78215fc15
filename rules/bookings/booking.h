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

// How far a deed at one table of a party goes. The others are those for the same meal that are still to come like it,
// or cancelled like it.
enum class Reach { OneTable, WholeParty };

struct BookedTable {
    QString code, name, type;
    int seats = 0;
    qint64 id = 0;

    bool operator==(const BookedTable &) const = default;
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
    std::vector<BookedTable> tables; // a stored one is read table by table
    QStringList others;              // names of those that its party has besides
    std::vector<BookedDish> dishes;

    QString Day() const { return arrival.left(10); }
    QString Time() const { return arrival.mid(11, 5); }
    bool operator==(const Booking &) const = default;
    // Deposit and number of tables are the whole party's; the rest is agreed for each table.
    bool HasTermsOf(const Booking &other) const
    {
        Booking same = *this;
        same.deposit = other.deposit;
        same.tables = other.tables;
        return same == other;
    }
};
