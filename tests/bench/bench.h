#pragma once

#include "tests/support/hands.h"

#include <gtest/gtest.h>

// The bench is made of tests: each gets its own copy of the house in house.sql, and fails when a line is over its
// limit. A line is the median of what the operator waits for: until all is painted. Each trip to the server counts 1 ms
// on top, and some lines limit the trips too. A line marked "(rule)" calls the rule alone, without a window.

// In milliseconds.
namespace Limit {
constexpr int Key = 32, Saving = 32, Screen = 85;
constexpr int Start = 500, Login = 250;
constexpr int Register = 400; // of 50,000 members
constexpr int MonthSummary = 200, YearSummary = 500;
constexpr int MonthList = 400, YearList = 2000;
} // namespace Limit

constexpr int AnyTrips = 1000;

struct Runs {
    std::function<void()> before = {}; // each of them, off the clock
    std::function<bool()> until = {};  // what the operator waits to see
    int times = 20;
    int mostTrips = AnyTrips;
};

void Measure(const QString &what, int limit, const std::function<void()> &action, const Runs &runs = {});
// Until the modal window that `open` brings up takes keys. It is closed again.
void MeasureOpening(const QString &what, int limit, const std::function<void()> &open, const Runs &runs = {});
// Two lines: until the window of the last StartClockIn has saved and closed, and until the one below shows what has
// changed.
struct SavingTrips {
    int saved = AnyTrips, shown = AnyTrips; // at most
};
void MeasureSaving(const QString &what, int limit, const SavingTrips &trips, const std::function<void()> &action);
// For a window that no other one has to lead to.
template <class Form, class... Arguments> void MeasureForm(const QString &what, int limit, Arguments &&...arguments)
{
    MeasureOpening(what, limit, [&] { Form(arguments...).exec(); });
}

// Letter by letter into the field that has the focus, again and again; each of them must be taken. It is left empty.
void MeasureTyping(const QString &what, int limit, QWidget &form, const QString &text,
                   const std::function<void(QChar)> &key = {});

// What the action has done so far only led here: the operator's waiting begins with his next key or click in this
// window.
void StartClockIn(QWidget &window);
// From now on every question is answered with yes, and the waiting begins with that answer. Messages are taken as read.
void ConfirmEveryBox();

// For what is measured by other means.
struct Waiting {
    double milliseconds;
    int trips; // to the server; statements that travel together are one
};
void ShowLine(const QString &what, int limit, std::vector<Waiting> runs, int mostTrips = AnyTrips);

void Paint();
void Keys(QWidget &form, const QString &keys); // "\n" is Enter
