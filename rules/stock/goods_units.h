#pragma once

#include "core/seen_row.h"

// c_dw: units of measure. Goods and dishes refer to them by name, so it never changes.
struct GoodsUnit {
    SeenRow row; // its name serves as code; new without an id
    int order = 0;
    int usedFor = 0; // for 0 goods and dishes, 1 goods only, 2 dishes only
};

class GoodsUnits {
public:
    explicit GoodsUnits(Database &db) : db_(db) {}

    Rows List() const; // in their order
    Rows ForGoods() const;
    Rows ForDishes() const;
    bool IsTaken(const QString &name) const;
    QString Save(const GoodsUnit &unit, const GoodsUnit &before = {}); // its name
    void Remove(const SeenRow &unit);                                  // what has it keeps its name

private:
    Database &db_;
};
