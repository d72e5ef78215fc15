/*
 * Connects the commands on an order with the dialogs of the front desk. Each entry creates its
 * dialog when called and destroys it on return, so no state passes from one call to the next.
 */
#include "frontdesk/ordering/desk_dialogs.h"

#include "frontdesk/ordering/tfaddbillemp.h"
#include "screens/ordering/tfbackfood.h"
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/ordering/tfinputwhy.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/ordering/tftempfood.h"

const OrderDialogs &DeskDialogs()
{
    static const OrderDialogs dialogs{
        .marketPrice = [](const QString &dish, const MarketPrice &preset) { return TFchange_timeprice(dish, preset).Run(); },
        .setMenu = [](SetMenuChoice &choice) { tfselect_combo(choice).exec(); },
        .dishReturn = [](const ReturnTask &task) { return tfbackfood(task).Run(); },
        .giftReason = [](const OrderLine &line) { return tfinputwhy(line).Run(); },
        .cookingNote = [](const CookingNoteTask &task) { return tfmakenote(task).Run(); },
        .employee = [](const OrderLine &line) { return tfaddbillemp(line).Run(); },
        .temporaryDish = [] { return tftempfood().Run(); },
    };
    return dialogs;
}
