#pragma once

#include "bookings/entry/booking_commands.h"
#include "ui/lists/report_screen.h"

namespace bookings {

// The bookings by the time at which they were taken, a line for each table.
class TF_yd_gl : public ReportScreen {
public:
    TF_yd_gl();

    void Print() override;
    void Export() override;

private:
    void Add();
    void Change();
    void Cancel();
    void Restore();
    SeenRow Chosen();
    // Then the list is read anew, also after a refusal, and stands on what was saved.
    void Run(const std::function<std::optional<Booking>()> &command);
    void Show(const Booking &saved);

    const BookingCommands commands_{BookedFrom::List};
};

} // namespace bookings
