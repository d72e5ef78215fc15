#pragma once

#include "core/clock.h"

#include <QDateTimeEdit>

// How much of a moment is shown: "yyyy-MM-dd HH:mm", "yyyy-MM-dd" with a calendar, "yyyy-MM".
enum class Precision { Minute, Day, Month };

// A day with its time in one field, or only the day or the month. It is worth no more than it shows.
class DateTimeEdit : public QDateTimeEdit {
public:
    explicit DateTimeEdit(const QDateTime &value = Now(), Precision precision = Precision::Minute);

    QString Value() const { return dateTime().toString(displayFormat()); }
    // The first and the last minute of what is shown, "yyyy-MM-dd HH:mm".
    QString FirstMinute() const;
    QString LastMinute() const;

private:
    Precision precision_;
};
