#include "rules/ordering/checked_reservation.h"

#include "core/clock.h"
#include "rules/ordering/stock_reservations.h"

QString ReserveUnless(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                      const SaleCheck &check)
{
    Transaction change(dm.db);
    DishSupply supply(change, dm.login, order.menu, recipes, &order, Today());
    const QString refusal = check(Availability(supply), supply);
    if (refusal.isEmpty() && !portions.empty())
        StockReservations(change, dm.login).Reserve(order.bill, portions, recipes, supply.SpecialsHere());
    change.Commit(); // also when it is refused: the rows of stock that the look has made stay
    return refusal;
}

void ReserveChecked(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                    const SaleCheck &check)
{
    if (const QString refusal = ReserveUnless(dm, order, recipes, portions, check); !refusal.isEmpty())
        throw Error(refusal);
}

void HeldPortions::Add(const OrderLine &line, Quantity quantity)
{
    all[line.dish] += quantity;
    if (const qint64 special = line.special.value_or(0)) specials[special] += quantity;
}

void ReserveUnchecked(tdm &dm, const PendingOrder &order, HeldPortions more)
{
    more.all.erase(QString());
    if (more.all.empty()) return;
    Transaction change(dm.db);
    StockReservations(change, dm.login).Reserve(order.bill, more.all, more.specials);
    change.Commit();
}
