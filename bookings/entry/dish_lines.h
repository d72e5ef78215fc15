#pragma once

#include "rules/bookings/booking.h"
#include "ui/lists/grid.h"

namespace bookings {

// The dishes of a booking, while a window holds them. A double click edits a line.
class DishLines : public Grid {
public:
    DishLines();

    std::vector<BookedDish> Value() const;
    void Append(const BookedDish &dish);
    void AppendOrCountUp(const BookedDish &dish); // a dish that is there already becomes one more
    void EditCurrent();

private:
    int lastLine_ = 0;
};

} // namespace bookings
