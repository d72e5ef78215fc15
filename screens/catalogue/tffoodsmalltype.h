#pragma once

#include "rules/catalogue/dish_categories.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

class BigCategories;

// One small dish category.
class tffoodsmalltype : public EditDialog {
public:
    tffoodsmalltype(DishCategories &categories, const BigCategories &bigOnes, const Row *row,
                    const SetupVariant &variant = {}); // no row: a new one
};
