#pragma once

#include "core/database.h"
#include "core/login_state.h"

#include <map>

// What a portion costs.
struct DishPrice {
    Money price;
    std::optional<Money> memberPrice = {}; // with a member's card; nothing: the same
    qint64 special = 0;                    // id of the special that it is; 0: none
};

using Specials = std::map<qint64, Quantity>; // how many are sold at each special price, by its id

// So many portions are sold at a special price; 0 = any number.
struct SaleLimits {
    Quantity perDay, perTable;

    // How many more, when so many were today and at this table; nothing: any number. Below 0 there are too many.
    std::optional<Quantity> Left(Quantity today, Quantity atTable) const;
};

// What a dish costs on a menu now. Its special price holds from wherever it is ordered, as far as its limits reach.
struct DishPrices {
    DishPrice usual;
    std::optional<DishPrice> special = {};
    SaleLimits limits = {};

    static DishPrices From(const Row &row);

    // A question about dishes has these columns and sources, and begins with these values. Of several specials of a
    // dish the oldest holds. cdmx_cpbh and tjcp_cpbh tell whether it is on the menu, and among the specials.
    static const QString columns, sources;
    static std::vector<SqlValue> Values(const QString &menu, const LoginState &login, const QDate &today);

    static Sql::Statement Of(const QStringList &dishes, const QString &menu, const LoginState &login,
                             const QDate &today);
    // The specials of these dishes that have a limit for the day: their id, that limit (per_day), and what other bills
    // of the day have of them, saved or not (quantity). An empty list names all dishes.
    static Sql::Statement SpecialsSoldOn(const QDate &day, const QStringList &dishes, const QString &exceptBill);
};
