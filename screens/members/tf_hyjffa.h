#pragma once

#include "screens/setup_variant.h"
#include "ui/lists/list_page.h"

// The points plans, and beside them what earns nothing under the chosen one.
class TF_hyjffa : public ListPage {
public:
    TF_hyjffa(Database &db, const SetupVariant &variant);
};
