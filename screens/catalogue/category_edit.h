#pragma once

#include "ui/forms/entry_fields.h"

// A small dish category, chosen below the name of its big one.
class CategoryEdit : public ChoiceEdit {
public:
    CategoryEdit(const Rows &tree, const QString &code); // rows of DishCategoryTree

    void SetCategories(const Rows &tree); // the same one stays chosen
};

// The same, but a click opens the categories as a tree.
class CategoryTreeEdit : public CategoryEdit {
public:
    CategoryTreeEdit(const Rows &tree, const QString &code) : CategoryEdit(tree, code), tree_(tree) {}

    void showPopup() override;

private:
    const Rows tree_;
};
