#pragma once

#include "core/poller.h"
#include "rules/bookings/booking_lists.h"

#include <QWidget>

class Grid;
class NumberEdit;
class QBoxLayout;
class QRadioButton;

namespace bookings {

// Who is about to come, or whose tables won't be held much longer. Once a minute it also closes the bookings that are
// due.
class ReminderPane : public QWidget {
public:
    ReminderPane();

    void Load();
    void Tick(const QDateTime &now);

private:
    struct Choice {
        BookingLists::Reminder of;
        QRadioButton *button;
        NumberEdit *minutes;
    };
    void AddChoice(QBoxLayout &column, BookingLists::Reminder of, int minutes, const QString &caption);
    const Choice &Chosen() const;

    std::vector<Choice> choices_;
    Grid *list_;
    Poller poller_;
};

} // namespace bookings
