#pragma once

#include "rules/catalogue/menus.h"
#include "ui/forms/edit_dialog.h"

class DishTree;
class Grid;

// One menu: its dishes are ticked at the left, and get their prices at the right.
class tfcookbookedit : public EditDialog {
public:
    tfcookbookedit(Database &db, const Row *row); // no row: a new one

    void reject() override; // asks by itself
    bool HasTyping() const override { return !isChanged_ && EditDialog::HasTyping(); }

private:
    QWidget *MakeCandidates();
    QWidget *MakeMiddle();
    QWidget *MakeChosen(Database &db, Rows dishes);
    void AddTickedDishes();
    void RemoveChosenDish();
    void Clear();

    Menus menus_;
    const bool isBuiltIn_;
    DishTree *tree_;
    Grid *chosen_;
    bool isChanged_ = false; // what stands in that list
};
