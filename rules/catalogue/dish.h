#pragma once

#include "core/seen_row.h"

// c_cpcf: what a dish is made of. A set menu has dishes, everything else has goods.
struct DishComponent {
    enum Kind { Goods, Dish };

    int cpcf_cflx = Goods;
    QString cpcf_cfbh; // code
    Money cpcf_cfsl;   // quantity in one portion
    QString name, dw;  // its name and unit,
    Money cb;          // and what one costs
    qint64 id = 0;     // of the goods or the dish

    bool operator==(const DishComponent &) const = default;

    static DishComponent From(const Row &row);
    Row AsRow() const;
};

// c_cpxx: what can be ordered.
struct Dish {
    enum Pricing { FixedPrice, ByTime };

    QString cpxx_bh;            // code; empty: the next one is drawn
    QString cpxx_mc;            // name
    QString cpxx_mc1, cpxx_mc2; // aliases
    SeenRow cpxx_xlbh;          // small category; the big one follows from it
    QString cpxx_txm;           // barcode
    QString cpxx_dw;            // unit, by name
    Money cpxx_cbj;             // cost
    Money cpxx_jgsj;            // minutes to make it
    int cpxx_jjfs = FixedPrice; // its pricing
    Money cpxx_bzdj, cpxx_hydj; // standard and member price; menus start with them
    SeenRow cpxx_jsfabh;        // hour plan, when it is priced by time
    bool cpxx_sftcxm = false;   // set menu
    bool cpxx_sfdytcmx = false; // whose parts stand on kitchen tickets
    bool cpxx_sfsjc = false;    // market price
    bool cpxx_sfcyzdxf = false; // doesn't count towards the minimum charge
    bool cpxx_sfxycz = false;   // to be weighed
    bool cpxx_sfjy = false;     // no longer sold
    std::vector<DishComponent> components;
    qint64 id = 0;            // 0 while it is new
    bool menusFollow = false; // when its prices change, so do those of the menus that had the old ones

    SeenRow Seen() const { return {cpxx_bh, id}; }
    static Dish From(const Row &row); // without components
    // Is its price agreed when it is ordered? Nothing works out what the time costs.
    static bool AsksPrice(const Row &row) { return row.Flag("cpxx_sfsjc") || row.Int("cpxx_jjfs") == ByTime; }
};
