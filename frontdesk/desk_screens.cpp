#include "frontdesk/desk_screens.h"

#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/settlement/tfsettlement.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "frontdesk/tools/tflockscreen.h"
#include "rules/catalogue/dish_ranking.h"

FrontScreens DeskScreens(tdm &dm)
{
    const auto ranking = std::make_shared<DishRanking>(dm); // begins to count now
    return {
        .registration = [](const RegistrationTask &task) { return tfopentable_one(task).Run(); },
        .ordering = [&dm, ranking](const OpenBill &bill,
                                   const QStringList &) { return tfaddconsume(dm, bill, *ranking).Run(); },
        .settlement = [&dm](const OpenBill &bill) { return tfsettlement(dm, bill.number).Settle(); },
        .lockScreen = ShowLockScreen,
    };
}
