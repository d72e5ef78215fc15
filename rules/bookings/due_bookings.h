#pragma once

#include "core/database.h"

#include <map>

// Which tables are reserved now. A booking shows from its minutes before the arrival, and is held for as many after it;
// then it is over, and this closes it.
class DueBookings {
public:
    explicit DueBookings(Database &db)
        : DueBookings(db.Query(question)) {} // one look at the database answers for every table
    explicit DueBookings(const Rows &answer);
    static const QString question; // for who asks more in the same breath

    QString FindDueReservation(const QString &table) const; // ydxx_id; empty when nobody is expected there

private:
    std::map<QString, QString> byTable_;
};
