#pragma once

#include "core/clock.h"
#include "core/database.h"
#include "core/login_state.h"

// Tickets of the last hours at this operating point that never reached a printer. The kitchen doesn't know of these
// dishes.
struct UnprintedTickets {
    int count = 0;
    qint64 newest = 0;           // row of c_xpdl
    QStringList tables;          // whose guests wait for these dishes
    QStringList printers;        // that didn't print
    QStringList unset;           // small categories whose dishes have no printer; "" where one serves all dishes
    bool waitForMonitor = false; // the suite has no program that prints these

    // Later than `known`. What was queued a moment ago may still be on its way.
    static UnprintedTickets Find(Database &db, const LoginState &login, qint64 known, const QDateTime &now = Now())
    {
        return Of(db.Query(Question(login, known, now)));
    }
    static Sql::Statement Question(const LoginState &login, qint64 known, const QDateTime &now = Now());
    static UnprintedTickets Of(const Rows &answer);
    QString Text() const; // for the operator: what is wrong, and what to do about it
};
