#pragma once

#include "core/database.h"

// c_dw: units of measure. Goods and dishes refer to them by name, so it never changes.
struct GoodsUnit {
    QString dw_mc;   // name
    int dw_xh = 0;   // display order
    int dw_syfw = 0; // for 0 goods and dishes, 1 goods only, 2 dishes only
};

class GoodsUnits {
public:
    explicit GoodsUnits(Database &db) : db_(db) {}

    Rows List() const; // in their order
    Rows ForGoods() const;
    Rows ForDishes() const;
    bool IsTaken(const QString &name) const;
    void Add(const GoodsUnit &unit);
    void Change(const GoodsUnit &unit); // its order and use
    void Remove(const QString &name);   // what has it keeps its name

private:
    Database &db_;
};
