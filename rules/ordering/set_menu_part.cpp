#include "rules/ordering/set_menu_part.h"

SetMenuPart SetMenuPart::Of(const OrderLine &setMenu, const Row &dish, Money quantity)
{
    return {
        .unsavedLine = setMenu.autoid,
        .bh = setMenu.bh,
        .tcbh = setMenu.cpbh,
        .tcmc = setMenu.cpmc,
        .tccpbh = dish.Text("cpxx_bh").trimmed(),
        .tccpmc = dish.Text("cpxx_mc").trimmed(),
        .tccpdw = dish.Text("cpxx_dw").trimmed(),
        .tccpsl = quantity,
        .tccbj = dish.Amount("cpxx_cbj"),
        .tccphcsl = quantity,
    };
}
