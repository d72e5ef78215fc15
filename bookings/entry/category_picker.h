#pragma once

#include "core/database.h"
#include "ui/forms/edit_dialog.h"

class QTreeWidget;

namespace bookings {

// A big or small dish category, or all of them.
struct DishCategoryChoice {
    QString name = "所有类别";
    QByteArray column; // of a dish, which holds the code; empty: all
    QString code;

    bool Holds(const Row &dish) const { return column.isEmpty() || dish.Text(column) == code; }
};

class CategoryPicker : public EditDialog {
public:
    CategoryPicker();

    std::optional<DishCategoryChoice> Pick();

private:
    QTreeWidget *tree_;
    std::vector<DishCategoryChoice> choices_; // each node knows its place here
};

} // namespace bookings
