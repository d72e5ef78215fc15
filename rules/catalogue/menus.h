#pragma once

#include "core/seen_row.h"

// c_cdmx: a dish on a menu, with its prices there.
struct MenuDish {
    qint64 id = 0; // of the dish
    QString code, name, mnemonic;
    QString category, categoryName;
    Money standardPrice, memberPrice;
    bool isPriceAgreed = false; // when it is ordered

    static MenuDish From(const Row &row);
    Row AsRow() const;
};

// c_cd: what guests can order at tables of some types, and for how much.
struct Menu {
    SeenRow row; // new without an id
    QString name;
    bool isDefault = false; // at most one is
    QString remark;
    Rows dishes = {}; // each as a MenuDish

    static Menu From(const Row &row); // without its dishes
};

class Menus {
public:
    explicit Menus(Database &db) : db_(db) {}

    Rows List() const;
    QString DefaultCode() const;            // the first one when none is ticked
    Rows Dishes(const QString &code) const; // of a menu
    Rows AllDishes() const;                 // that could stand on one, at their own prices; by category
    Rows Lacking(const QString &code, const QStringList &dishes) const; // those of them that the menu lacks
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;

    // Gives its code. Of its dishes only those are written that differ from before:
    // what another station has put on the menu or changed meanwhile stays.
    QString Save(const Menu &menu, const Menu &before = {});

    void MustBeUnused(const QString &code) const; // by table types
    void Remove(const SeenRow &menu);

private:
    Database &db_;
};

// These dishes come onto a menu at their own prices. Where they stand already, nothing changes.
void PutOnMenu(Transaction &change, const QString &menu, const QStringList &dishes);
