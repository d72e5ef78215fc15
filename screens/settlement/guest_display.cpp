#include "screens/settlement/guest_display.h"

#include "devices/pole_display.h"

GuestDisplay::GuestDisplay(const Settings &printer)
    : enabled_(printer.Flag("four", "useviewer")), port_(printer.Number("four", "viewerport") + 1)
{
    ShowOnPoleDisplay(enabled_, port_, Lamp::None, {});
}

GuestDisplay::~GuestDisplay() { ShowOnPoleDisplay(enabled_, port_, Lamp::None, {}); }

void GuestDisplay::Show(const SettlementSums &sums) const
{
    if (sums.tendered == Money{}) ShowOnPoleDisplay(enabled_, port_, Lamp::Total, sums.due);
    else if (sums.change == Money{}) ShowOnPoleDisplay(enabled_, port_, Lamp::Received, sums.tendered);
    else ShowOnPoleDisplay(enabled_, port_, Lamp::Change, sums.change);
}
