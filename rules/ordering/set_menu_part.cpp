#include "rules/ordering/set_menu_part.h"

SetMenuPart SetMenuPart::Of(const OrderLine &setMenu, const Row &dish, Money quantity)
{
    return {
        .unsavedLine = setMenu.autoid,
        .bh = setMenu.bh,
        .tcbh = setMenu.cpbh,
        .tcmc = setMenu.cpmc,
        .tccpbh = dish.Trimmed("cpxx_bh"),
        .tccpmc = dish.Trimmed("cpxx_mc"),
        .tccpdw = dish.Trimmed("cpxx_dw"),
        .tccpsl = quantity,
        .tccbj = dish.Amount("cpxx_cbj"),
        .tccphcsl = quantity,
    };
}

SetMenuPart SetMenuPart::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {
        .id = row.Id(),
        .savedLine = row.Id("bkkdtc_mxid"),
        .bh = text("bkkdtc_bh"),
        .tcbh = text("bkkdtc_tcbh"),
        .tcmc = text("bkkdtc_tcmc"),
        .tccpbh = text("bkkdtc_tccpbh"),
        .tccpmc = text("bkkdtc_tccpmc"),
        .tccpdw = text("bkkdtc_tccpdw"),
        .tccpsl = row.Amount("bkkdtc_tccpsl"),
        .tccpdj = row.Amount("bkkdtc_tccpdj"),
        .tccpzje = row.Amount("bkkdtc_tccpzje"),
        .tccbj = row.Amount("bkkdtc_tccbj"),
        .tccphcsl = row.Amount("bkkdtc_cphcsl"),
    };
}
