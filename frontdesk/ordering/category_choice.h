#pragma once

#include "core/database.h"

#include <QComboBox>

// A small category of dishes, chosen below the name of its big one.
class CategoryChoice : public QComboBox {
public:
    explicit CategoryChoice(const Rows &categories); // rows of DishCategoryTree

    QString Value() const { return currentText(); } // its name; empty until one is chosen
};
