/*
 * Gathers the windows that commands on an order open when they need an answer, as a set of
 * functions, so that the commands can ask without naming a window class.
 */
#include "screens/ordering/order_screen_dialogs.h"

#include "screens/ordering/tfbackfood.h"
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/ordering/tfinputwhy.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/ordering/tftempfood.h"

OrderDialogs OrderScreenDialogs(EmployeeDialog employee)
{
    // The entries must keep the order of the fields in OrderDialogs, or this won't compile.
    // setMenu returns nothing: its window gets the caller's choice by reference.
    return {
        .marketPrice = [](const QString &dish,
                          const MarketPrice &preset) { return TFchange_timeprice(dish, preset).Run(); },
        .setMenu = [](SetMenuChoice &choice) { tfselect_combo(choice).exec(); },
        .dishReturn = [](const ReturnTask &task) { return tfbackfood(task).Run(); },
        .giftReason = [](const OrderLine &line) { return tfinputwhy(line).Run(); },
        .cookingNote = [](const CookingNoteTask &task) { return tfmakenote(task).Run(); },
        .employee = std::move(employee),
        .temporaryDish = [] { return tftempfood().Run(); },
    };
}
