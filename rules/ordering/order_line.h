#pragma once

#include "rules/catalogue/dish_prices.h"

#include <QJsonObject>

// Serving states, in the order of their numbers.
enum class ServingState { Held, Started, AtOnce, Urgent, Missing, Made, Served, Returned };

QString ServingStateName(ServingState state); // "叫起" …

std::optional<Money> AmountIfAny(const Row &row, const char *column); // nothing when it is null

// What kind of line it is.
enum class LineKind { Normal, Return, Gift };

// c_bkkdmx: a line of a bill, saved or still on the ordering screen. A new field also takes its place in ForEachColumn.
struct OrderLine {
    std::optional<qint64> id; // nothing until it is saved
    int position = 0;         // in the order on the screen
    QString bill;
    QString orderedAt;
    QString dish; // empty on a temporary one
    QString mnemonic;
    QString name;
    QString category;
    QString unit;
    Quantity quantity; // below 0 on a return
    bool isDiscounted = false;
    ServingState serving = ServingState::Held;
    LineKind kind = LineKind::Normal;
    Money price;
    std::optional<Money> firstPrice;   // when it was first saved; nothing: still the same
    std::optional<Money> specialPrice; // that it was ordered at; nothing: at the usual one
    std::optional<qint64> special = 0; // id of that special; 0: none. Older lines don't name it
    std::optional<Money> memberPrice;  // that it was ordered with; nothing: members pay the same
    Rate lowestRate;                   // that the operator who lowered the price may give; 0 = any
    Rate rate = Rate::Whole(1);        // discount; 1 = none
    Money finalPrice;
    Money amount; // 0 on a gift
    Money cost;
    QString reason;
    QString givenBy; // operator who made it a gift
    QString takenBy;
    qint64 takenById = 0;
    QString operatorName;
    bool isTemporary = false;
    bool isSetMenu = false;
    QString setMenu, setMenuName; // on lines that the system added
    bool isAutomatic = false;     // added by the system,
    bool isBooked = false;        // because it was ordered with the booking
    bool hasMarketPrice = false;
    bool priceWasAgreed = false; // when it was booked
    QString requests;
    int hurries = 0;
    bool needsWeighing = false;
    bool isWeighed = false;
    Money otherFee;
    Quantity remaining;      // quantity that still counts for serving and returns
    qint64 returnedLine = 0; // on a return: id of the returned line

    // Only on the screen:
    QString categoryName;
    QString barcode;
    std::optional<Money> listedPrice; // what the menu asks for a dish whose price was typed
    bool printsReturn = false;        // the kitchen gets a return ticket when it is saved,
    bool printsHurry = false;         // or a hurry ticket

    // A dish as it is ordered, at a price. `dish` is its row of c_cpxx, with cpxl_mc.
    static OrderLine Of(const Row &dish, Quantity quantity, const DishPrice &price);
    static OrderLine From(const Row &row); // of c_bkkdmx, with cpxl_mc and cpxx_txm
    QJsonObject Columns() const;           // as the table holds them, without the id

    bool IsSaved() const { return id.has_value(); }
    bool IsReturn() const { return kind == LineKind::Return; }
    bool IsGift() const { return kind == LineKind::Gift; }
    Quantity ReturnedQuantity() const { return IsReturn() ? Quantity{} : quantity - remaining; }
    bool CanChangeQuantity() const { return !IsSaved() && !isSetMenu && !IsReturn(); }
    bool IsToBeWeighed() const { return needsWeighing && !isWeighed && !isSetMenu && remaining > Quantity{}; }
    bool CanBeWeighed() const { return needsWeighing && !isSetMenu && IsSaved() && remaining != Quantity{}; }
    bool IsToBePriced() const // it came by itself, without anybody to ask for its price
    {
        return hasMarketPrice && kind == LineKind::Normal && IsSaved() && remaining > Quantity{} && price == Money{};
    }
    DishPrice OrderedAt() const;
    bool IsSoldAt(const DishPrice &now) const; // a special price of this dish
    void TakePrice(const DishPrice &now);      // without a discount
    bool IsFoundBy(const QString &text) const; // part of its name, mnemonic, code or barcode
};
