#pragma once

#include "ui/forms/entry_fields.h"

// A small dish category, chosen below the name of its big one.
class CategoryEdit : public ChoiceEdit {
public:
    CategoryEdit(const Rows &tree, const QString &code); // rows of DishCategories::Tree

    void SetCategories(const Rows &tree); // the same one stays chosen
};
