#pragma once

#include "screens/setup_variant.h"
#include "ui/lists/list_page.h"

// The count and time packages, and beside them the items of the chosen one.
class TF_hyjc : public ListPage {
public:
    TF_hyjc(Database &db, const SetupVariant &variant);
};
