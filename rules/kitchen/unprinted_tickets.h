#pragma once

#include "core/clock.h"
#include "core/database.h"
#include "core/login_state.h"

// Tickets of today that this program should have printed at its operating point, but which never reached their printer.
// The kitchen doesn't know of these dishes.
struct UnprintedTickets {
    int count = 0;
    qint64 newest = 0;    // row of c_xpdl
    QStringList printers; // that didn't print

    // Later than `known`. What was queued a moment ago may still be on its way.
    static UnprintedTickets Find(Sql &sql, const LoginState &login, qint64 known, const QDateTime &now = Now());
    QString Text() const; // for the operator
};
