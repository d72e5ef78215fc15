#include "rules/ordering/order_line.h"

OrderLine OrderLine::Of(const Row &dish, Money quantity, Money price)
{
    const auto text = [&](const char *column) { return dish.Text(column).trimmed(); };
    return {
        .cpbh = text("cpxx_bh"),
        .cpjm = text("cpxx_jm"),
        .cpmc = text("cpxx_mc"),
        .cpxlbh = text("cpxx_xlbh"),
        .cpdw = text("cpxx_dw"),
        .cpsl = quantity,
        .cpdj = price,
        .cpdzdj = price,
        .cpzje = price.Times(quantity),
        .cpcb = dish.Amount("cpxx_cbj"),
        .sftc = dish.Flag("cpxx_sftcxm"),
        .sfsjc = dish.Flag("cpxx_sfsjc"),
        .sfxycz = dish.Flag("cpxx_sfxycz"),
        .cphcsl = quantity,
    };
}
