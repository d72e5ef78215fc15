#pragma once

#include "ui/lists/report_screen.h"

class PopupMenu;

namespace bookings {

// The calls that came in.
class TF_yd_ldjl : public ReportScreen {
public:
    TF_yd_ldjl();

    void Export() override;

private:
    void OfferRemoving(PopupMenu &menu);
    void RemoveCurrent();
    void RemoveAll();

    QPushButton *remove_;
};

} // namespace bookings
