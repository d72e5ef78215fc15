#pragma once

#include "core/seen_row.h"
#include "rules/stock/catalogue_rules.h"

// The dish through which a goods item is sold as it is, a bottle of beer.
struct SoldAs {
    QString code; // empty: the next one is drawn
    SeenRow category;
    Money standardPrice, memberPrice;
    bool menusFollow = false; // to new prices, when they had the old ones
    bool operator==(const SoldAs &) const = default;
};

// s_spxx: what is kept in stock.
struct GoodsItem {
    QString code; // empty: the next one is drawn
    QString name;
    QString barcode;
    SeenRow type; // may be empty
    QString unit; // the base unit, by name
    Money cost;
    Quantity alarmBelow;
    Quantity daysItKeeps;
    bool neverBelowStock = false; // never handed out beyond stock
    bool isStopped = false;
    QString remark;
    std::optional<SoldAs> soldAs;
    qint64 id = 0; // 0 while it is new

    static GoodsItem From(const Row &row); // soldAs has only the dish's code
};

class Goods {
public:
    explicit Goods(Database &db, const CatalogueRules &rules = {}) : db_(db), rules_(rules) {}

    Rows List() const; // with the type's name
    QString ProposedCode() const;
    bool IsCodeTaken(const QString &code) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    // What is counted in its base unit, stock and recipes: "[啤酒]的库存12瓶将变为12箱。" Empty when nothing is.
    QString CountedAnew(const GoodsItem &item, const QString &unitBefore) const;
    std::optional<SoldAs> Dish(const QString &code) const;          // nothing when it has been deleted
    QString Add(const GoodsItem &item);                             // its code
    QString Change(const GoodsItem &item, const GoodsItem &before); // writes what differs, and its dish follows
    void MustBeUnused(const QString &code) const;                   // by recipes, bills and stock documents
    void Remove(const SeenRow &item);

private:
    Database &db_;
    CatalogueRules rules_;
};
