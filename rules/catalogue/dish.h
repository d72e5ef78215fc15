#pragma once

#include "core/seen_row.h"

// c_cpcf: what a dish is made of. A set menu has dishes, everything else has goods.
struct DishComponent {
    enum Kind { Goods, Dish };

    int kind = Goods;
    QString code;
    Quantity quantity;
    QString name, unit;
    Money cost;
    qint64 id = 0; // of the goods or the dish

    bool operator==(const DishComponent &) const = default;

    static DishComponent From(const Row &row);
    Row AsRow() const;
};

// c_cpxx: what can be ordered.
struct Dish {
    enum Pricing { FixedPrice, ByTime };

    QString code; // empty: the next one is drawn
    QString name;
    QString alias1, alias2;
    SeenRow category; // a small one; the big one follows from it
    QString barcode;
    QString unit; // by name
    Money cost;
    Quantity minutesToMake;
    int pricing = FixedPrice;
    Money standardPrice, memberPrice; // menus start with them
    SeenRow hourPlan;                 // when it is priced by time
    bool isSetMenu = false;
    bool printsParts = false; // whose parts stand on kitchen tickets
    bool hasMarketPrice = false;
    bool leftOutOfMinimum = false;
    bool needsWeighing = false;
    bool isStopped = false;
    std::vector<DishComponent> components;
    qint64 id = 0;            // 0 while it is new
    bool menusFollow = false; // when its prices change, so do those of the menus that had the old ones

    SeenRow Seen() const { return {code, id}; }
    static Dish From(const Row &row); // without components
    // Is its price agreed when it is ordered? Nothing works out what the time costs.
    static bool AsksPrice(const Row &row) { return row.Flag("cpxx_sfsjc") || row.Int("cpxx_jjfs") == ByTime; }
};
