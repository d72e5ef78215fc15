#pragma once

#include "core/poller.h"
#include "devices/caller_id_box.h"

#include <QDateTime>
#include <QTimer>

namespace bookings {

struct Call {
    QString number; // empty: withheld
    QDateTime when;
    QString name; // empty: unknown
};

// Asks the telephone lines every second. Each call is logged outside the window's thread and then announced,
// also when the database failed.
class CallWatch {
public:
    explicit CallWatch(std::function<void(const Call &call)> announce); // throws when the telephone library is missing

    int Lines() const { return box_.Lines(); }

private:
    void Poll();
    void LogNext();
    void Announce(const QString &name);

    CallerIdBox box_;
    std::function<void(const Call &call)> announce_;
    std::deque<Call> waiting_; // the first one is being logged
    QTimer timer_;
    Poller poller_;
};

// The station's switch for the pop-ups; calls are logged either way.
bool AreCallsShown();
void SetCallsShown(bool areShown);

} // namespace bookings
