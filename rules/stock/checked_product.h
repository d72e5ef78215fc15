#pragma once

#include "core/error.h"
#include "core/money.h"

// For typed prices, quantities and ratios: two long numbers make more than can be stored.
template <class Kind> Kind CheckedProduct(Kind each, Quantity count)
{
    constexpr __int128 limit = __int128(Kind::Whole(1'000'000'000'000).Units()) * Kind::Whole(1).Units();
    const __int128 product = __int128(each.Units()) * count.Units();
    if (product >= limit || product <= -limit) throw Error("数量或金额过大！");
    return each.Times(count);
}
