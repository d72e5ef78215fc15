/*
 * Turns dishes into grid rows that carry their index in the full vector, so that an edit made in a
 * filtered list still finds its dish.
 */
#include "frontdesk/prices/priced_dish_rows.h"

#include "core/made_row.h"

// The place isn't checked: it must be below dishes.size().
Row RowOf(const std::vector<PricedDish> &dishes, size_t place)
{
    const PricedDish &dish = dishes[place];
    // The mark "stands_out" is worked out here, so a row has to be made anew after an edit.
    return MakeRow({{"place", int(place)},
                    {"code", dish.row.code},
                    {"category", dish.category},
                    {"has_market_price", dish.wanted.hasMarketPrice},
                    {"old_name", dish.stored.name},
                    {"old_unit", dish.stored.unit},
                    {"old_price", dish.stored.price},
                    {"old_member_price", dish.stored.memberPrice},
                    {"name", dish.wanted.name},
                    {"unit", dish.wanted.unit},
                    {"price", dish.wanted.price},
                    {"member_price", dish.wanted.memberPrice},
                    {"stands_out", dish.IsRepriced() || dish.wanted.memberPrice == Money{}}});
}

// Keeps the order of the dishes. If 1 and 3 of five fit, the rows carry places 1 and 3, not 0 and
// 1.
Rows RowsOf(const std::vector<PricedDish> &dishes, const std::function<bool(const PricedDish &)> &fits)
{
    Rows rows;
    for (size_t place = 0; place < dishes.size(); ++place)
        if (fits(dishes[place])) rows.push_back(RowOf(dishes, place));
    return rows;
}
