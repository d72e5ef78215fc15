#pragma once

#include "bookings/board/board_view.h"
#include "bookings/entry/booking_commands.h"
#include "core/poller.h"
#include "rules/catalogue/meal_periods.h"
#include "ui/forms/entry_fields.h"

class PopupMenu;
class QLabel;
class QLayout;
class QTabBar;

namespace bookings {

// The booking board: a tab for each meal period, tables against days.
class BoardPane : public QWidget {
public:
    BoardPane(); // throws when the house has no meal period

    void Refresh();
    void Poll();                              // as the timer does it: the window doesn't wait
    void AddBooking();                        // at the cell that was chosen since the last command, else today
    void AddBookingFor(const QString &phone); // for the period in front, today
    BoardView &View() { return *view_; }

    std::function<void()> onChanged;                // a booking was saved, cancelled or restored here
    std::function<void(PopupMenu &menu)> addToMenu; // behind the commands of a cell

private:
    void ShowPeriods(const std::vector<MealPeriod> &periods);
    QLayout *MakeFilters();
    void OfferDays(PopupMenu &menu);
    void AskDays();
    void ShowDays(const DateRange &days);
    void FillMenu(PopupMenu &menu);
    void Activate();
    void AddHere(BookingCommands::PeriodBox period = BookingCommands::PeriodBox::Fixed);
    void Cancel();
    void Restore();
    void ShowSaved(const std::optional<Booking> &booking);
    QString Period() const;
    BookingBoard::Cell Cell() const;

    std::vector<MealPeriod> periods_; // in the order of the tabs
    BookingBoard::Question question_; // what is shown answers it
    Poller poller_;
    const BookingCommands commands_{BookedFrom::Board};
    DateEdit *start_;
    NumberEdit *days_;
    ChoiceEdit *type_;
    QLabel *range_;
    QTabBar *tabs_;
    BoardView *view_;
    bool isCellMeant_ = false;
};

} // namespace bookings
