#include "screens/settlement/guest_display.h"

#include "devices/pole_display.h"
#include "screens/settlement/client_screen/tfclient_screen.h"

GuestDisplay::GuestDisplay(const Settings &printer) : printer_(printer)
{
    ShowOnPoleDisplay(printer_, Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settling);
}

GuestDisplay::~GuestDisplay()
{
    ShowOnPoleDisplay(printer_, Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settled);
}

void GuestDisplay::ShowLines(const Settlement &settlement) const
{
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowLines(settlement);
}

void GuestDisplay::Show(const SettlementSums &sums) const
{
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowSums(sums);
    if (sums.tendered == Money{}) ShowOnPoleDisplay(printer_, Lamp::Total, sums.due);
    else if (sums.change == Money{}) ShowOnPoleDisplay(printer_, Lamp::Received, sums.tendered);
    else ShowOnPoleDisplay(printer_, Lamp::Change, sums.change);
}
