#pragma once

#include "core/clock.h"
#include "core/seen_row.h"
#include "core/tdm.h"
#include "rules/catalogue/price_change.h"

#include <QDate>

// A dish whose name, unit and prices are being edited, beside what is stored.
struct PricedDish {
    struct Values {
        QString name, unit;
        Money price, memberPrice;
        bool hasMarketPrice = false; // its price is set when it is ordered
        bool operator==(const Values &) const = default;
    };
    SeenRow row;
    QString category, barcode, mnemonic;
    Values stored, wanted;
    bool isTimed = false; // priced by time

    bool IsChanged() const { return wanted != stored; }
    bool IsRepriced() const; // something else than the mark was changed
    bool IsFoundBy(const QString &text) const;
};

// A weight that is typed into the field of the price makes a fish of 1.20. Names the dish and both prices when the new
// one is below a fifth of the listed one; else empty.
QString FarBelowList(const QString &dish, Money listed, Money price);

// Dishes without a fixed price, and what they cost today.
class MarketPrices {
public:
    explicit MarketPrices(tdm &dm) : dm_(dm) {}

    // By code; those that aren't sold any more are left out. What was changed in an earlier reading stays changed.
    std::vector<PricedDish> Dishes(const std::vector<PricedDish> &edited = {}) const;
    // New prices that menus needn't follow: of dishes with a fixed price, where there are several menus.
    PriceChanges LeftToMenus(const std::vector<PricedDish> &dishes) const;
    // Writes what was changed; throws when one of these dishes is gone.
    void Save(const std::vector<PricedDish> &dishes, const PriceChanges &alsoOnMenus = {});

    // What an operator has typed for a dish on this day, at this station. A new price in the list takes its place.
    std::optional<Money> Remembered(const QString &dish, Money listed, const QDate &day = Today()) const;
    void Remember(const QString &dish, Money price, Money listed, const QDate &day = Today());

private:
    tdm &dm_;
};
