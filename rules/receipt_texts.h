#pragma once

#include "core/settings.h"

#include <array>

// What the house writes above and below its receipts: printer.ini [one].
struct ReceiptTexts {
    QString title;
    std::array<QString, 3> footers;

    static ReceiptTexts OfDemonstration(); // the title is that restaurant's name
    static bool AreStored(const Settings &printer);
    // For the settings: what isn't stored yet says what belongs there.
    static ReceiptTexts Read(const Settings &printer);
    static ReceiptTexts ToPrint(const Settings &printer); // no guest reads that
    static void Remove(Settings &printer);
    void Write(Settings &printer) const;
};
