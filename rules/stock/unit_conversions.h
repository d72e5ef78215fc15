#pragma once

#include "core/database.h"

// c_dwzh: the other units of a goods item. A base unit holds some small ones, a big unit holds some base units.
struct UnitConversion {
    QString dwzh_spbh;  // goods
    QString dwzh_xdw;   // small unit; may be empty
    Money dwzh_xdwzhbl; // how many are in a base unit
    QString dwzh_ddw;   // big unit; may be empty
    Money dwzh_ddwzhbl; // how many base units are in it
};

class UnitConversions {
public:
    explicit UnitConversions(Database &db) : db_(db) {}

    Rows List() const; // every goods item, with the units that it has
    void Save(const UnitConversion &units);
    void Remove(const QString &goods);

private:
    Database &db_;
};
