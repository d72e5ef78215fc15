#pragma once

#include "core/database.h"

// What a service fee is charged for.
enum class FeeKind { Tables, Guests, Consumption, Hours, Fixed };

// c_fwffa: the service fee of a table type.
struct ServiceFee {
    QString fwffa_jflx; // kind, by its caption
    Money fwffa_jfje;   // amount, or share of the consumption
    Money fwffa_fdje;   // cap; 0 = none
    bool fwffa_jy = false;

    static const QStringList &Captions(); // of the kinds, in their order

    // For one table. `consumption` is what its lines were worth when they were ordered.
    Money For(Money consumption, int guests, int wholeHours) const;
};
