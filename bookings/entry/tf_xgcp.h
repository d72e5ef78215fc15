#pragma once

#include "rules/bookings/booking.h"
#include "ui/forms/till_dialog.h"

namespace bookings {

// Price, quantity and note of one booked dish.
class TF_xgcp : public TillDialog {
public:
    explicit TF_xgcp(const BookedDish &dish);

    const BookedDish &Dish() const { return dish_; }
    bool IsNoteForAll() const { return noteForAll_->Value(); }

private:
    BookedDish dish_;
    TickEdit *noteForAll_;
};

} // namespace bookings
