/*
 * Ties the guests' displays to the lifetime of an object. The constructor clears the pole and puts
 * the second screen into settling mode; the destructor clears the pole again and reports the
 * settlement as over. In between, ShowLines and Show pass on the figures. The settings are held by
 * reference and must outlive the object.
 */
#include "screens/settlement/guest_display.h"

#include "devices/pole_display.h"
#include "screens/settlement/client_screen/tfclient_screen.h"

GuestDisplay::GuestDisplay(const Settings &printer) : printer_(printer)
{
    ShowOnPoleDisplay(PoleDisplayPort(printer_), Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settling);
}

GuestDisplay::~GuestDisplay()
{
    ShowOnPoleDisplay(PoleDisplayPort(printer_), Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settled);
}

void GuestDisplay::ShowLines(const Settlement &settlement) const
{
    // The second screen may be absent or may have closed since the last call.
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowLines(settlement);
}

void GuestDisplay::Show(const SettlementSums &sums) const
{
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowSums(sums);
    const std::optional<int> pole = PoleDisplayPort(printer_);
    // The pole gets one figure at a time. With 80 due it shows 80 until money is given; 50 given
    // shows 50, and 100 given shows the change of 20.
    if (sums.tendered == Money{}) ShowOnPoleDisplay(pole, Lamp::Total, sums.due);
    else if (sums.change == Money{}) ShowOnPoleDisplay(pole, Lamp::Received, sums.tendered);
    else ShowOnPoleDisplay(pole, Lamp::Change, sums.change);
}
