#pragma once

#include "rules/members/package_plans.h"
#include "screens/members/scheme_dialog.h"
#include "ui/lists/grid.h"

class DishBrowser;

std::vector<Column> PackageItemColumns();

// One package and its items.
class TF_hyjc_add : public SchemeDialog {
public:
    TF_hyjc_add(Database &db, const Row *row, const SetupVariant &variant); // no row: a new one

private:
    QWidget *MakeDishes(Database &db);
    QLayout *MakeArrows();
    QWidget *MakeItems();
    void Take(const Row &dish);
    void ChangeItem();
    void RemoveItem();

    PackagePlans plans_;
    DishBrowser *dishes_;
    Grid *items_;
    int nextId_ = 0; // counts down: stored items have the ids above 0
};
