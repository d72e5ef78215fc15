#pragma once

#include "core/database.h"

// c_dw: units of measure. Goods and dishes refer to them by name.
struct GoodsUnit {
    QString dw_mc;   // name
    int dw_xh = 0;   // display order
    int dw_syfw = 0; // for 0 goods and dishes, 1 goods only, 2 dishes only
};

class GoodsUnits {
public:
    explicit GoodsUnits(Database &db) : db_(db) {}

    QStringList ForDishes() const; // in their order
    bool IsTaken(const QString &name) const;
    void Add(const GoodsUnit &unit);

private:
    Database &db_;
};
