#include "rules/ordering/order_line.h"

QString ServingStateName(ServingState state)
{
    static const QStringList names = {"叫起", "起菜", "即起", "急起", "缺菜", "制成", "已上", "退菜"};
    return names.value(int(state));
}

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

bool OrderLine::IsFoundBy(const QString &text) const
{
    return cpmc.contains(text, Qt::CaseInsensitive) || cpjm.contains(text, Qt::CaseInsensitive) ||
           cpbh.contains(text, Qt::CaseInsensitive) || cptxm.contains(text, Qt::CaseInsensitive);
}
