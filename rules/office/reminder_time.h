#pragma once

#include <QDateTime>
#include <QStringList>

#include <optional>
#include <set>

enum class ReminderKind { Once = 1, Weekly, Monthly, Yearly, Daily, Interval };

const QStringList &ReminderKindNames(); // in this order

// When a reminder is due. Each kind uses only some of the fields.
struct ReminderTime {
    ReminderKind kind = ReminderKind::Once;
    QDate date = {};
    QTime time = {};             // its seconds don't count
    std::set<int> weekdays = {}; // 1 Monday … 7 Sunday
    int month = 1, day = 1;
    int hours = 0, minutes = 0; // between two reminders

    static std::optional<ReminderTime> Read(int kind, const QString &text); // nothing when the text is damaged
    QString Text() const;                                                   // as it is stored and shown

    bool IsDue(const QDateTime &now, int minuteCounter) const; // the counter: minutes since the program's start
};
