#pragma once

#include "core/money.h"

#include <optional>

class Settings;

// What an amount on the guests' display is: a lamp beside it says so.
enum class Lamp { None, UnitPrice, Total, Received, Change };

// The port of the guests' display: 1 for COM1, 2 for COM2 … Nothing when printer.ini says that there is none.
std::optional<int> PoleDisplayPort(const Settings &printer);

// Shows an amount on the guests' display, if there is one. Nobody waits for it: the display is slow, and may be
// missing. Of several amounts for one lamp that it hasn't got to yet, it shows the last.
void ShowOnPoleDisplay(std::optional<int> port, Lamp lamp, Money amount);
