#pragma once

#include "rules/catalogue/big_categories.h"
#include "ui/forms/edit_dialog.h"

// One big dish category.
class tffoodbigtype : public EditDialog {
public:
    tffoodbigtype(BigCategories &categories, const Row *row); // no row: a new one
};
