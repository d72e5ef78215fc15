#pragma once

#include "core/database.h"

// What a supplier, or a customer, gets back for returned goods. What was never paid for them isn't refunded: first what
// is still owed for their document, and at last its discount.
struct Refund {
    Money owed, paid, discount; // of the goods that haven't gone back yet

    static LaterRows Ask(Sql &sql, qint64 document);
    static Refund From(const Rows &answer);

    Money SetOff(Money value) const { return std::clamp(owed, Money{}, std::max(value, Money{})); }
    Money Forgone(Money value) const // of the discount
    {
        return std::clamp(value - SetOff(value) - std::max(paid, Money{}), Money{}, std::max(discount, Money{}));
    }
    Money For(Money value) const { return value - SetOff(value) - Forgone(value); }
};
