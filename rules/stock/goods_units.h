#pragma once

#include "core/database.h"

// c_dwzh: other units in which a goods item is bought or handed out. A base unit holds some small ones, a big unit some base ones.
struct GoodsUnits {
    QString dwzh_spbh;  // goods
    QString dwzh_xdw;   // small unit; may be empty
    Money dwzh_xdwzhbl; // how many are in a base unit
    QString dwzh_ddw;   // big unit; may be empty
    Money dwzh_ddwzhbl; // how many base units are in it

    static GoodsUnits From(const Row &row);
};

class UnitConversions {
public:
    explicit UnitConversions(Database &db) : db_(db) {}

    Rows List() const; // every goods item, with the units it has
    void Save(const GoodsUnits &units);
    void Remove(const QString &goods);

private:
    Database &db_;
};
