/*
 * Carries order lines between rows of c_bkkdmx and the fields of OrderLine, and builds new lines
 * from catalogue rows. From and Columns both walk ForEachColumn, and the type of each field picks
 * the Read overload or the branch of Written that converts it, so reading and writing stay in
 * step. The id and the screen-only fields stand outside that table: From takes the id, category
 * name and barcode from the row itself. Of fills in a new line and leaves its prices to TakePrice.
 */
#include "rules/ordering/order_line.h"

#include "core/insert_rows.h"
#include "rules/catalogue/dish.h"

namespace {

// Each column of c_bkkdmx with its field: whoever reads, adds or changes lines goes through this table.
template <class Line, class Handler> void ForEachColumn(Line &line, const Handler &column)
{
    // Line is deduced as const when Columns writes and as mutable when From reads, so one list
    // serves both. Changing the type of a field also changes how its column is converted.
    column("bkkdmx_bh", line.bill);
    column("bkkdmx_kssj", line.orderedAt);
    column("bkkdmx_cpbh", line.dish);
    column("bkkdmx_cpjm", line.mnemonic);
    column("bkkdmx_cpmc", line.name);
    column("bkkdmx_cpxlbh", line.category);
    column("bkkdmx_cpdw", line.unit);
    column("bkkdmx_cpsl", line.quantity);
    column("bkkdmx_cpsfdz", line.isDiscounted);
    column("bkkdmx_cpzt", line.serving);
    column("bkkdmx_cpywzt", line.kind);
    column("bkkdmx_cpdj", line.price);
    column("bkkdmx_scdj", line.firstPrice);
    column("bkkdmx_tjdj", line.specialPrice);
    column("bkkdmx_tjid", line.special);
    column("bkkdmx_hydj", line.memberPrice);
    column("bkkdmx_dzxx", line.lowestRate);
    column("bkkdmx_cpdzl", line.rate);
    column("bkkdmx_cpdzdj", line.finalPrice);
    column("bkkdmx_cpzje", line.amount);
    column("bkkdmx_cpcb", line.cost);
    column("bkkdmx_yy", line.reason);
    column("bkkdmx_zsr", line.givenBy);
    column("bkkdmx_jdr", line.takenBy);
    column("bkkdmx_jdrid", line.takenById);
    column("bkkdmx_czy", line.operatorName);
    column("bkkdmx_sflsc", line.isTemporary);
    column("bkkdmx_sftc", line.isSetMenu);
    column("bkkdmx_tcbh", line.setMenu);
    column("bkkdmx_tcmc", line.setMenuName);
    column("bkkdmx_sfzdjd", line.isAutomatic);
    column("bkkdmx_sfyd", line.isBooked);
    column("bkkdmx_sfsjc", line.hasMarketPrice);
    column("bkkdmx_sfxy", line.priceWasAgreed);
    column("bkkdmx_bz", line.requests);
    column("bkkdmx_cccs", line.hurries);
    column("bkkdmx_sfxycz", line.needsWeighing);
    column("bkkdmx_sfycz", line.isWeighed);
    column("bkkdmx_qtfy", line.otherFee);
    column("bkkdmx_cphcsl", line.remaining);
    column("bkkdmx_tcmid", line.returnedLine);
}

void Read(const Row &row, const char *column, QString &field) { field = row.Trimmed(column); }
void Read(const Row &row, const char *column, Money &field) { field = row.Amount(column); }
void Read(const Row &row, const char *column, Quantity &field) { field = row.Quantity(column); }
void Read(const Row &row, const char *column, Rate &field) { field = row.Rate(column); }
void Read(const Row &row, const char *column, std::optional<Money> &field) { field = AmountIfAny(row, column); }
void Read(const Row &row, const char *column, std::optional<qint64> &field)
{
    // Null must stay apart from 0 here: IsSoldAt compares ids when the special is named, even as
    // 0, and prices when it is null.
    field = row.IsNull(column) ? std::nullopt : std::optional(row.Id(column));
}
void Read(const Row &row, const char *column, bool &field) { field = row.Flag(column); }
void Read(const Row &row, const char *column, qint64 &field) { field = row.Id(column); }
template <class Number> void Read(const Row &row, const char *column, Number &field)
{
    // Takes int and the enums, which no overload above binds to. The number is cast unchecked, so
    // enumerators must keep the numbers that are already stored.
    field = Number(row.Int(column));
}

template <class Field> QJsonValue Written(const Field &field)
{
    // An optional is unwrapped and goes through here again by its inner type; an empty one becomes
    // a JSON null, which Read turns back into nothing.
    if constexpr (std::is_enum_v<Field>) return int(field);
    else if constexpr (requires { field.value(); }) return field ? Written(*field) : QJsonValue();
    else if constexpr (std::is_same_v<Field, bool> || requires { field.Exact(); }) return Json(field);
    else return field;
}

} // namespace

QString ServingStateName(ServingState state)
{
    // The order must match ServingState: Missing is 4 and gives "缺菜". A number outside the list
    // gives an empty text.
    static const QStringList names = {"叫起", "起菜", "即起", "急起", "缺菜", "制成", "已上", "退菜"};
    return names.value(int(state));
}

std::optional<Money> AmountIfAny(const Row &row, const char *column)
{
    return row.IsNull(column) ? std::nullopt : std::optional(row.Amount(column));
}

OrderLine OrderLine::Of(const Row &dish, Quantity quantity, const DishPrice &price)
{
    const auto text = [&](const char *column) { return dish.Trimmed(column); };
    // Fields that aren't named keep their defaults: no id, a normal line, no discount. As
    // remaining starts equal to quantity, ReturnedQuantity() is 0.
    OrderLine line{
        .dish = text("cpxx_bh"),
        .mnemonic = text("cpxx_jm"),
        .name = text("cpxx_mc"),
        .category = text("cpxx_xlbh"),
        .unit = text("cpxx_dw"),
        .quantity = quantity,
        .cost = dish.Amount("cpxx_cbj"),
        .isSetMenu = dish.Flag("cpxx_sftcxm"),
        .hasMarketPrice = Dish::AsksPrice(dish),
        .needsWeighing = dish.Flag("cpxx_sfxycz"),
        .remaining = quantity,
        .categoryName = text("cpxl_mc"),
        .barcode = text("cpxx_txm"),
    };
    // Needs the quantity set above, because it also works out the amount: 3 portions at 12 make
    // 36.
    line.TakePrice(price);
    return line;
}

DishPrice OrderLine::OrderedAt() const { return {specialPrice.value_or(price), memberPrice, special.value_or(0)}; }

bool OrderLine::IsSoldAt(const DishPrice &now) const
{
    // A line at the usual price never matches. With a known id the ids decide, so a special still
    // matches after its price has changed; without one, equal prices have to do.
    return specialPrice && (special ? *special == now.special : *specialPrice == now.price);
}

void OrderLine::TakePrice(const DishPrice &now)
{
    price = finalPrice = now.price;
    specialPrice = now.special ? std::optional(now.price) : std::nullopt;
    special = now.special;
    memberPrice = now.memberPrice;
    // A gift keeps its price and only its amount is 0. The amount is worked out just here, so a
    // later change of quantity needs a new one.
    amount = IsGift() ? Money{} : price.Times(quantity);
}

OrderLine OrderLine::From(const Row &row)
{
    // The id is what makes IsSaved() true.
    OrderLine line{.id = row.Id(), .categoryName = row.Trimmed("cpxl_mc"), .barcode = row.Trimmed("cpxx_txm")};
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
    // An empty text is contained in any name, so it finds every line.
    return name.contains(text, Qt::CaseInsensitive) || mnemonic.contains(text, Qt::CaseInsensitive) ||
           dish.contains(text, Qt::CaseInsensitive) || barcode.contains(text, Qt::CaseInsensitive);
}
