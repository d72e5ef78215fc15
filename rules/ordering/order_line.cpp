#include "rules/ordering/order_line.h"

#include "core/insert_rows.h"
#include "rules/catalogue/dish.h"

namespace {

// Each column of c_bkkdmx with its field: whoever reads, adds or changes lines goes through this table.
template <class Line, class Handler> void ForEachColumn(Line &line, const Handler &column)
{
    column("bkkdmx_bh", line.bh);
    column("bkkdmx_kssj", line.kssj);
    column("bkkdmx_cpbh", line.cpbh);
    column("bkkdmx_cpjm", line.cpjm);
    column("bkkdmx_cpmc", line.cpmc);
    column("bkkdmx_cpxlbh", line.cpxlbh);
    column("bkkdmx_cpdw", line.cpdw);
    column("bkkdmx_cpsl", line.cpsl);
    column("bkkdmx_cpsfdz", line.cpsfdz);
    column("bkkdmx_cpzt", line.cpzt);
    column("bkkdmx_cpywzt", line.cpywzt);
    column("bkkdmx_cpdj", line.cpdj);
    column("bkkdmx_scdj", line.scdj);
    column("bkkdmx_dzxx", line.dzxx);
    column("bkkdmx_cpdzl", line.cpdzl);
    column("bkkdmx_cpdzdj", line.cpdzdj);
    column("bkkdmx_cpzje", line.cpzje);
    column("bkkdmx_cpcb", line.cpcb);
    column("bkkdmx_yy", line.yy);
    column("bkkdmx_jdr", line.jdr);
    column("bkkdmx_jdrid", line.jdrid);
    column("bkkdmx_czy", line.czy);
    column("bkkdmx_sflsc", line.sflsc);
    column("bkkdmx_sftc", line.sftc);
    column("bkkdmx_tcbh", line.tcbh);
    column("bkkdmx_tcmc", line.tcmc);
    column("bkkdmx_sfzdjd", line.sfzdjd);
    column("bkkdmx_sfyd", line.isBooked);
    column("bkkdmx_sfsjc", line.sfsjc);
    column("bkkdmx_sfxy", line.sfxy);
    column("bkkdmx_bz", line.bz);
    column("bkkdmx_cccs", line.cccs);
    column("bkkdmx_sfxycz", line.sfxycz);
    column("bkkdmx_sfycz", line.sfycz);
    column("bkkdmx_qtfy", line.qtfy);
    column("bkkdmx_cphcsl", line.cphcsl);
    column("bkkdmx_tcmid", line.tcmid);
}

void Read(const Row &row, const char *column, QString &field) { field = row.Trimmed(column); }
void Read(const Row &row, const char *column, Money &field) { field = row.Amount(column); }
void Read(const Row &row, const char *column, std::optional<Money> &field) { field = AmountIfAny(row, column); }
void Read(const Row &row, const char *column, bool &field) { field = row.Flag(column); }
void Read(const Row &row, const char *column, qint64 &field) { field = row.Id(column); }
template <class Number> void Read(const Row &row, const char *column, Number &field)
{
    field = Number(row.Int(column));
}

template <class Field> QJsonValue Written(const Field &field)
{
    if constexpr (std::is_enum_v<Field>) return int(field);
    else if constexpr (std::is_same_v<Field, std::optional<Money>>) return field ? Json(*field) : QJsonValue();
    else if constexpr (std::is_same_v<Field, Money> || std::is_same_v<Field, bool>) return Json(field);
    else return field;
}

} // namespace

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
        .sfsjc = Dish::AsksPrice(dish),
        .sfxycz = dish.Flag("cpxx_sfxycz"),
        .cphcsl = quantity,
        .cpxlmc = text("cpxl_mc"),
        .cptxm = text("cpxx_txm"),
    };
}

OrderLine OrderLine::From(const Row &row)
{
    OrderLine line{.id = row.Id(), .cpxlmc = row.Trimmed("cpxl_mc"), .cptxm = row.Trimmed("cpxx_txm")};
    ForEachColumn(line, [&](const char *column, auto &field) { Read(row, column, field); });
    return line;
}

QJsonObject OrderLine::Columns() const
{
    QJsonObject columns;
    ForEachColumn(*this, [&](const char *column, const auto &field) { columns[column] = Written(field); });
    return columns;
}

bool OrderLine::IsFoundBy(const QString &text) const
{
    return cpmc.contains(text, Qt::CaseInsensitive) || cpjm.contains(text, Qt::CaseInsensitive) ||
           cpbh.contains(text, Qt::CaseInsensitive) || cptxm.contains(text, Qt::CaseInsensitive);
}
