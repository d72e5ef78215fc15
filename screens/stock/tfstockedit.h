#pragma once

#include "rules/stock/warehouses.h"
#include "ui/forms/edit_dialog.h"

// One warehouse.
class tfstockedit : public EditDialog {
public:
    tfstockedit(Warehouses &warehouses, const Row *row); // no row: a new one
};
