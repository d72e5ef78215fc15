#pragma once

#include "core/database.h"

// What the house knows of somebody who books.
struct Customer {
    QString name;              // empty: he is unknown
    std::optional<Row> member; // as Customers::Search gives them
    Rows bookings;             // the latest first, with ctxx_mc
    Rows bills;                // a member's settlements, the latest first
};

class Customers {
public:
    explicit Customers(Sql &sql) : sql_(sql) {}

    // The first usable members, by a part of number, name, initials or a phone; with hyjb_mc, and both numbers as
    // `phones`.
    Rows Search(const QString &typed) const;
    Customer OfMember(const Row &member) const;
    Customer ByPhone(const QString &phone) const; // a usable member, else whoever booked last with this number

private:
    Rows BookingsOf(const QStringList &phones) const;

    Sql &sql_;
};
