#pragma once

#include "core/database.h"

// c_dw: units of measure. Goods and dishes keep the name of theirs, so it never changes.
struct Unit {
    enum Scope { Everything, GoodsOnly, DishesOnly };

    QString dw_mc; // name
    int dw_xh = 0; // display order
    int dw_syfw = Everything;

    static Unit From(const Row &row) { return {row.Text("dw_mc"), row.Int("dw_xh"), row.Int("dw_syfw")}; }
};

class Units {
public:
    explicit Units(Database &db) : db_(db) {}

    Rows List() const;
    QStringList Names() const;
    QStringList ForGoods() const;
    QStringList ForDishes() const;
    bool IsNameTaken(const QString &name) const;
    QString Add(const Unit &unit);    // its name
    QString Change(const Unit &unit); // order and scope
    void Remove(const QString &name); // what uses it keeps the name

private:
    QStringList NamesWithout(int scope) const;

    Database &db_;
};
