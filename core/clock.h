#pragma once

#include <QDateTime>

#include <chrono>

// The time that everything stores and compares: the database server's, in the house's time zone, which the database
// keeps. The station's own clock matters nowhere. It costs no trip: a question to the server brings the time along now
// and then.
QDateTime Now();
inline QDate Today() { return Now().date(); }

namespace HouseClock {

inline const char *const question = "select (extract(epoch from clock_timestamp()::timestamp) * 1000)::bigint";
bool IsDue(); // once a minute
void Expire();
void Set(qint64 answer);
void PutForward(std::chrono::seconds by); // for tests that play several days

} // namespace HouseClock
