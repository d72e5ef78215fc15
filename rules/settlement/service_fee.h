#pragma once

#include "core/money.h"

#include <QStringList>

// c_fwffa: the service fee of a table type.
struct ServiceFee {
    QString basis; // what it is charged for, by its caption
    Money charge;  // amount, or share of the consumption
    Money cap;     // 0 = none
    bool isStopped = false;

    static const QStringList &Captions(); // "按房台数量" …, in their order
    bool GoesByConsumption() const { return !isStopped && basis == "按消费金额"; }

    // For one table. `consumption` is what its dishes were worth when they were ordered.
    Money For(Money consumption, int guests, int hours) const;
};
