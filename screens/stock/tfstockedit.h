/*
 * Declares the dialog for one warehouse, which keeps an answer from its last check until saving.
 */
#pragma once

#include "rules/stock/warehouses.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// One warehouse.
class tfstockedit : public EditDialog {
public:
    tfstockedit(Warehouses &warehouses, const Row *row, const SetupVariant &variant = {}); // no row: a new one

private:
    // False if the user cancelled.
    bool AskForCategories(const Warehouses &warehouses, const Warehouse &next);

    bool takesOver_ = false;
};
