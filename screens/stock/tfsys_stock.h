/*
 * Declares a setup page that owns its Warehouses and describes one list over them.
 */
#pragma once

#include "rules/stock/warehouses.h"
#include "screens/setup_page.h"

// The warehouses.
class tfsys_stock : public SetupPage {
public:
    explicit tfsys_stock(Database &db, const SetupVariant &variant = {});

private:
    ListPage::Description EditStock();

    Warehouses warehouses_;
};
