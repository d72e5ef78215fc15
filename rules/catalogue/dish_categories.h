#pragma once

#include "core/seen_row.h"

// c_cpxl: small dish categories, "凉菜". Each dish belongs to one.
struct DishCategory {
    SeenRow row; // new without an id
    QString name;
    SeenRow bigCategory;
    QString remark;
    bool offKitchenTickets = false; // its dishes are left off kitchen tickets,
    bool offCheckTickets = false;   // and off dish-check tickets

    static DishCategory From(const Row &row);
};

class DishCategories {
public:
    explicit DishCategories(Database &db) : db_(db) {}

    Rows List() const; // with the big category's name; without the built-in one
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    enum class NewCode { Counted, Dated }; // "09", or as the inventory draws its codes
    // Gives its code. A new one is made in the built-in department.
    QString Save(const DishCategory &category, const DishCategory &before = {}, NewCode form = NewCode::Counted);
    void MustBeUnused(const QString &code) const; // by dishes
    void Remove(const SeenRow &category);

private:
    Database &db_;
};

// The categories to choose by: id, cpxl_bh and cpxl_mc of each small one, big, cpdl_bh and cpdl_mc of its big one.
// A big one without any has a row, too. The built-in one has none: no kitchen gets tickets for it.
Rows DishCategoryTree(Sql &sql);
Rows SmallDishCategories(Sql &sql); // cpxl_bh, cpxl_mc

// New categories take their goods from this warehouse: the one ticked as default, or the built-in one.
QString WarehouseForNew(Sql &sql);
