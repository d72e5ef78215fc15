#pragma once

#include "core/clock.h"

#include <QDateTime>

// Moments as they are stored, compared and printed: "2024-05-01 18:30" and "2024-05-01 18:30:15".
inline QString MinuteText(const QDateTime &moment = Now()) { return moment.toString("yyyy-MM-dd HH:mm"); }
inline QString SecondText(const QDateTime &moment = Now()) { return moment.toString("yyyy-MM-dd HH:mm:ss"); }
