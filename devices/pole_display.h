#pragma once

#include "core/money.h"

class Settings;

// What an amount on the guests' display is: a lamp beside it says so.
enum class Lamp { None, UnitPrice, Total, Received, Change };

// Shows an amount on the guests' display at port COM1, COM2 … Nobody waits for it: the display is slow, and may be missing.
// Of several amounts for one lamp that it hasn't got to yet, it shows the last.
void ShowOnPoleDisplay(bool enabled, int port, Lamp lamp, Money amount);
void ShowOnPoleDisplay(const Settings &printer, Lamp lamp, Money amount); // on the one that printer.ini names
