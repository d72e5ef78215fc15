#pragma once

#include "core/seen_row.h"

// A quantity as it is entered.
struct UnitCounts {
    Quantity base, big, small;
};

// c_dwzh: the other units of a goods item. A base unit holds some small ones, a big unit holds some base units.
struct UnitConversion {
    SeenRow goods;
    QString smallUnit; // may be empty
    Quantity smallInBase;
    QString bigUnit; // may be empty
    Quantity baseInBig;

    bool HasBig() const { return baseInBig != Quantity{}; }
    bool HasSmall() const { return smallInBase != Quantity{}; }
    Quantity Total(const UnitCounts &counts) const; // in base units
};

class UnitConversions {
public:
    explicit UnitConversions(Database &db) : db_(db) {}

    static constexpr char mustDiffer[] =
        "一种物料的三个计量单位：<br>[“基本单位”、“小单位”、“大单位”]<br>不允许重复。请检查确认！";

    Rows List() const; // every goods item, with the units that it has
    UnitConversion Of(const QString &goods) const;
    QString Save(const UnitConversion &units, const UnitConversion &before = {}); // the goods' code
    void Remove(const SeenRow &goods);

private:
    Database &db_;
};
