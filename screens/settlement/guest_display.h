#pragma once

#include "core/settings.h"
#include "rules/settlement/settlement.h"

// The guests' display while they settle: what they owe, what they have given, what they get back.
class GuestDisplay {
public:
    explicit GuestDisplay(const Settings &printer); // printer.ini
    ~GuestDisplay();                                // 0 again
    GuestDisplay(const GuestDisplay &) = delete;

    void Show(const SettlementSums &sums) const;

private:
    const bool enabled_;
    const int port_;
};
