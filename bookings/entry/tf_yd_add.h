#pragma once

#include "bookings/entry/booking_pages.h"
#include "rules/bookings/booking_entry.h"
#include "rules/catalogue/meal_periods.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/till_dialog.h"
#include "ui/forms/typed_choice.h"

namespace bookings {

// A new booking, or one that is changed. Run() gives the number once it is saved.
class TF_yd_add : public TillDialog {
public:
    TF_yd_add(const Booking &preset, BookedFrom place);

    void FixPeriod() { period_->setEnabled(false); }
    Booking Value() const;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void AddWhoAndWhen();
    void FollowTime();
    void ShowTimeNote();
    void AddTerms();
    void AddChecks();
    std::vector<Unlikely> FindUnlikely() const;
    bool AskWhoFollows(); // of its party
    void LookUpPhone();
    void PickCustomer();

    const Booking preset_;
    const std::vector<MealPeriod> periods_; // in the order of their box
    QString meantPeriod_;                   // that of the cell, or the one that was chosen
    QDate bookedDay_, proposedDay_;         // the day of the cell, and the date that follows from it and the time
    QTime followedTime_;                    // whose meal and date are shown
    Booking shown_;                         // before anybody typed
    Reach reach_ = Reach::OneTable;
    QString lookedUp_; // the phone whose customer is shown
    BookingPages *pages_;
    TextEdit *phone_ = nullptr, *name_ = nullptr, *note_ = nullptr;
    ChoiceEdit *period_ = nullptr;
    DateEdit *day_ = nullptr;
    TimeEdit *time_ = nullptr;
    NumberEdit *guests_ = nullptr, *hold_ = nullptr;
    MoneyEdit *deposit_ = nullptr;
    TypedChoice *employee_ = nullptr;
    TickEdit *hasDishes_ = nullptr;
    ShownText *timeNote_ = nullptr;
};

} // namespace bookings
