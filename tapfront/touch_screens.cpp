/*
 * Supplies the front desk with its touch dialogs as functions that build a dialog anew for each
 * call and run it to its end.
 */
#include "tapfront/touch_screens.h"

#include "rules/catalogue/dish_ranking.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/settlement/tfsettlement.h"
#include "tapfront/shell/tflockscreen.h"
#include "tapfront/tables/tfopentable_one.h"

namespace tapfront {

FrontScreens TouchScreens(tdm &dm)
{
    // Held jointly by all copies of the ordering function, so every order uses the same ranking.
    // dm is captured by reference and must outlive them.
    const auto ranking = std::make_shared<DishRanking>(dm); // begins to count now
    return {
        .registration = [](const RegistrationTask &task) { return tfopentable_one(task).Run(); },
        .ordering = [&dm, ranking](const OpenBill &bill,
                                   const QStringList &) { return tfaddconsume(dm, bill, *ranking).Run(); },
        .settlement = [&dm](const OpenBill &bill) { return tfsettlement(dm, bill.number).Settle(); },
        .lockScreen = [] { TFlockscreen().exec(); },
    };
}

} // namespace tapfront
