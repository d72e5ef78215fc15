/*
 * Declares the setup page that keeps one rule object for each of its three lists.
 */
#pragma once

#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "screens/setup_page.h"

// Dishes and their categories.
class tfsys_food : public SetupPage {
public:
    explicit tfsys_food(Database &db);

private:
    ListPage::Description EditDish();
    ListPage::Description EditBigCategory();
    ListPage::Description EditSmallCategory();
    void EditMnemonic(const Row &dish);

    // Held by reference for the dish dialog, so the database must outlive the page.
    Database &db_;
    Dishes dishes_;
    BigCategories bigCategories_;
    DishCategories categories_;
};
