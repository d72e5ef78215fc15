#pragma once

#include "rules/catalogue/menus.h"
#include "screens/setup_page.h"

// Menus with their dishes and prices.
class tfsys_cookbook : public SetupPage {
public:
    explicit tfsys_cookbook(Database &db);

private:
    ListPage::Description EditMenu(Database &db);

    Menus menus_;
};
