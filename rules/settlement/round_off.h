#pragma once

#include "core/money.h"
#include "core/settings.h"

// [five] of printer.ini: what the house drops from the amount due.
struct RoundOffSetting {
    bool autoround = false;  // to whole yuan, halves up
    bool moneyround = false; // cut to tens, or with moneyroundtype 1 to hundreds
    int moneyroundtype = 0;

    static RoundOffSetting Read(const Settings &printer);
};

// What is dropped, at least the rest of a fen; below 0 when the amount is rounded up. A deposit is paid back in full
// fen.
Money RoundOff(Money due, const RoundOffSetting &setting);
