#pragma once

#include "core/clock.h"
#include "core/tdm.h"

#include <QDate>

// A dish whose name, unit and prices are being edited, beside what is stored.
struct PricedDish {
    struct Values {
        QString name, unit;
        Money price, memberPrice;
        bool hasMarketPrice = false; // its price is set when it is ordered
        bool operator==(const Values &) const = default;
    };
    QString code, category, barcode, mnemonic;
    Values stored, wanted;

    bool IsChanged() const { return wanted != stored; }
    bool IsRepriced() const; // something else than the mark was changed
    bool IsFoundBy(const QString &text) const;
};

// Dishes without a fixed price, and what they cost today.
class MarketPrices {
public:
    explicit MarketPrices(tdm &dm) : dm_(dm) {}

    std::vector<PricedDish> Dishes() const;           // by code; those that aren't sold any more are left out
    void Save(const std::vector<PricedDish> &dishes); // throws when another station has changed one of them since

    // What an operator has typed for a dish on this day, at this station.
    std::optional<Money> Remembered(const QString &dish, const QDate &day = Today()) const;
    void Remember(const QString &dish, Money price, const QDate &day = Today());

private:
    void RequireAsRead(Transaction &change, const std::vector<PricedDish> &dishes, const QStringList &codes) const;

    tdm &dm_;
};
