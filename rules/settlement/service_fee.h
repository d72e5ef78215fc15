#pragma once

#include "core/money.h"

#include <QStringList>

// c_fwffa: the service fee of a table type.
struct ServiceFee {
    QString fwffa_jflx;    // what it is charged for, by its caption
    Money fwffa_jfje;      // amount, or share of the consumption
    Money fwffa_fdje;      // cap; 0 = none
    bool fwffa_jy = false; // no longer in use

    static const QStringList &Captions(); // "按房台数量" …, in their order
    bool GoesByConsumption() const { return !fwffa_jy && fwffa_jflx == "按消费金额"; }

    // For one table. `consumption` is what its dishes were worth when they were ordered.
    Money For(Money consumption, int guests, int hours) const;
};
