#include "screens/settlement/guest_display.h"

#include "devices/pole_display.h"
#include "screens/settlement/client_screen/tfclient_screen.h"

GuestDisplay::GuestDisplay(const Settings &printer)
    : enabled_(printer.Flag("four", "useviewer")), port_(printer.Number("four", "viewerport") + 1)
{
    ShowOnPoleDisplay(enabled_, port_, Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settling);
}

GuestDisplay::~GuestDisplay()
{
    ShowOnPoleDisplay(enabled_, port_, Lamp::None, {});
    ShowClientScreen(ClientScreenMode::Settled);
}

void GuestDisplay::ShowLines(const Settlement &settlement) const
{
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowLines(settlement);
}

void GuestDisplay::Show(const SettlementSums &sums) const
{
    if (TFclient_screen *screen = TFclient_screen::Shown()) screen->ShowSums(sums);
    if (sums.tendered == Money{}) ShowOnPoleDisplay(enabled_, port_, Lamp::Total, sums.due);
    else if (sums.change == Money{}) ShowOnPoleDisplay(enabled_, port_, Lamp::Received, sums.tendered);
    else ShowOnPoleDisplay(enabled_, port_, Lamp::Change, sums.change);
}
