#pragma once

#include "core/error.h"
#include "core/money.h"

// For typed prices, quantities and ratios: two long numbers make more than can be stored.
inline Money CheckedProduct(Money a, Money b)
{
    constexpr __int128 limit = __int128(Money::Whole(1'000'000'000'000).Units()) * Money::Whole(1).Units();
    const __int128 product = __int128(a.Units()) * b.Units();
    if (product >= limit || product <= -limit) throw Error("数量或金额过大！");
    return a.Times(b);
}
