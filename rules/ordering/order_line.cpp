#include "rules/ordering/order_line.h"

QString ServingStateName(ServingState state)
{
    static const QStringList names = {"叫起", "起菜", "即起", "急起", "缺菜", "制成", "已上", "退菜"};
    return names.value(int(state));
}

std::optional<Money> AmountIfAny(const Row &row, const char *column)
{
    return row.IsNull(column) ? std::nullopt : std::optional(row.Amount(column));
}

OrderLine OrderLine::Of(const Row &dish, Money quantity, Money price)
{
    const auto text = [&](const char *column) { return dish.Trimmed(column); };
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
        .cpxlmc = text("cpxl_mc"),
        .cptxm = text("cpxx_txm"),
    };
}

OrderLine OrderLine::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {
        .id = row.Id(),
        .bh = text("bkkdmx_bh"),
        .kssj = text("bkkdmx_kssj"),
        .cpbh = text("bkkdmx_cpbh"),
        .cpjm = text("bkkdmx_cpjm"),
        .cpmc = text("bkkdmx_cpmc"),
        .cpxlbh = text("bkkdmx_cpxlbh"),
        .cpdw = text("bkkdmx_cpdw"),
        .cpsl = row.Amount("bkkdmx_cpsl"),
        .cpsfdz = row.Flag("bkkdmx_cpsfdz"),
        .cpzt = ServingState(row.Int("bkkdmx_cpzt")),
        .cpywzt = LineKind(row.Int("bkkdmx_cpywzt")),
        .cpdj = row.Amount("bkkdmx_cpdj"),
        .scdj = AmountIfAny(row, "bkkdmx_scdj"),
        .cpdzl = row.Amount("bkkdmx_cpdzl"),
        .cpdzdj = row.Amount("bkkdmx_cpdzdj"),
        .cpzje = row.Amount("bkkdmx_cpzje"),
        .cpcb = row.Amount("bkkdmx_cpcb"),
        .yy = text("bkkdmx_yy"),
        .jdr = text("bkkdmx_jdr"),
        .czy = text("bkkdmx_czy"),
        .sflsc = row.Flag("bkkdmx_sflsc"),
        .sftc = row.Flag("bkkdmx_sftc"),
        .tcbh = text("bkkdmx_tcbh"),
        .tcmc = text("bkkdmx_tcmc"),
        .sfzdjd = row.Flag("bkkdmx_sfzdjd"),
        .sfsjc = row.Flag("bkkdmx_sfsjc"),
        .bz = text("bkkdmx_bz"),
        .cccs = row.Int("bkkdmx_cccs"),
        .sfxycz = row.Flag("bkkdmx_sfxycz"),
        .qtfy = row.Amount("bkkdmx_qtfy"),
        .cphcsl = row.Amount("bkkdmx_cphcsl"),
        .tcmid = row.Id("bkkdmx_tcmid"),
        .cpxlmc = text("cpxl_mc"),
        .cptxm = text("cpxx_txm"),
    };
}

bool OrderLine::IsFoundBy(const QString &text) const
{
    return cpmc.contains(text, Qt::CaseInsensitive) || cpjm.contains(text, Qt::CaseInsensitive) ||
           cpbh.contains(text, Qt::CaseInsensitive) || cptxm.contains(text, Qt::CaseInsensitive);
}
