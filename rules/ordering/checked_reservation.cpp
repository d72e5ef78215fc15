#include "rules/ordering/checked_reservation.h"

#include "core/clock.h"
#include "rules/ordering/stock_reservations.h"

bool ReserveChecked(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                    const std::function<QString(const Availability &available, DishSupply &supply)> &check)
{
    Transaction change(dm.db);
    DishSupply supply(change, dm.login, order.menu, recipes, &order, Today());
    const QString refusal = check(Availability(supply), supply);
    if (refusal.isEmpty() && !portions.empty())
        StockReservations(change, dm.login).Reserve(order.bill, portions, recipes);
    change.Commit(); // also when it is refused: the rows of stock that the look has made stay
    if (!refusal.isEmpty()) dm.prompts.Say(refusal);
    return refusal.isEmpty();
}

void ReserveUnchecked(tdm &dm, const PendingOrder &order, Quantities portions)
{
    portions.erase(QString());
    if (portions.empty()) return;
    Transaction change(dm.db);
    StockReservations(change, dm.login).Reserve(order.bill, portions);
    change.Commit();
}
