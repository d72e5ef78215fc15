#pragma once

#include "rules/ordering/menu_dishes.h"

#include <QTreeWidget>

// The categories of dishes: "所有菜类" with the big ones, and the small ones below them.
class CategoryTree : public QTreeWidget {
public:
    explicit CategoryTree(const Rows &categories); // rows of DishCategoryTree

    DishFilter Chosen() const; // without a text
    void ChooseAll();
    std::function<void()> onChosen;
};
