/*
 * Makes a SetMenuPart from a catalogue row when it is ordered, or from its stored row when a bill
 * is read. The first is tied to its line by position, the second by the line's id, as BelongsTo
 * expects.
 */
#include "rules/ordering/set_menu_part.h"

SetMenuPart SetMenuPart::Of(const OrderLine &setMenu, const Row &dish, Quantity quantity)
{
    // The set menu's line must have been appended already: at position 0 the part would belong to
    // no line. Price and amount keep their defaults.
    return {
        .unsavedLine = setMenu.position,
        .bill = setMenu.bill,
        .setMenu = setMenu.dish,
        .setMenuName = setMenu.name,
        .dish = dish.Trimmed("cpxx_bh"),
        .name = dish.Trimmed("cpxx_mc"),
        .unit = dish.Trimmed("cpxx_dw"),
        .quantity = quantity,
        .cost = dish.Amount("cpxx_cbj"),
        .remaining = quantity,
    };
}

SetMenuPart SetMenuPart::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    // unsavedLine stays 0, so a stored part never matches a line without an id.
    return {
        .id = row.Id(),
        .savedLine = row.Id("bkkdtc_mxid"),
        .bill = text("bkkdtc_bh"),
        .setMenu = text("bkkdtc_tcbh"),
        .setMenuName = text("bkkdtc_tcmc"),
        .dish = text("bkkdtc_tccpbh"),
        .name = text("bkkdtc_tccpmc"),
        .unit = text("bkkdtc_tccpdw"),
        .quantity = row.Quantity("bkkdtc_tccpsl"),
        .price = row.Amount("bkkdtc_tccpdj"),
        .amount = row.Amount("bkkdtc_tccpzje"),
        .cost = row.Amount("bkkdtc_tccbj"),
        .remaining = row.Quantity("bkkdtc_cphcsl"),
    };
}
