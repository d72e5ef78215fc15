#pragma once

#include "core/database.h"

// c_cpxl: small dish categories, "凉菜". Each dish belongs to one.
struct DishCategory {
    QString cpxl_bh;                  // code; empty while it is new
    QString cpxl_mc;                  // name
    QString cpxl_ssdlbh;              // its big category
    QString cpxl_bz;                  // remark
    bool cpxl_printbackbill = false;  // its dishes are left off kitchen tickets,
    bool cpxl_printcheckbill = false; // and off dish-check tickets

    static DishCategory From(const Row &row);
};

class DishCategories {
public:
    explicit DishCategories(Database &db) : db_(db) {}

    Rows List() const; // with the big category's name; without the built-in one
    Rows Tree()
        const; // built-in ones, too: cpdl_bh, cpdl_mc, cpxl_bh, cpxl_mc; a big one without small ones has a row as well
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    enum class NewCode { Counted, Dated }; // "09", or as the inventory draws its codes
    QString Save(const DishCategory &category,
                 NewCode form = NewCode::Counted); // its code; a new one is made in the built-in department
    void MustBeUnused(const QString &code) const;  // by dishes
    void Remove(const QString &code);

private:
    Database &db_;
};
