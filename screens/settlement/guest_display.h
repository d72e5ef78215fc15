#pragma once

#include "core/settings.h"
#include "rules/settlement/settlement.h"

// The guests' displays while they settle, on the pole and on the second screen:
// what they owe, what they have given, what they get back.
class GuestDisplay {
public:
    explicit GuestDisplay(const Settings &printer); // printer.ini
    ~GuestDisplay();                                // 0 again
    GuestDisplay(const GuestDisplay &) = delete;

    void ShowLines(const Settlement &settlement) const;
    void Show(const SettlementSums &sums) const;

private:
    const Settings &printer_;
};
