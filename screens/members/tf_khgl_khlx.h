#pragma once

#include "screens/setup_variant.h"
#include "ui/lists/list_page.h"

// The member types.
class TF_khgl_khlx : public ListPage {
public:
    TF_khgl_khlx(Database &db, const SetupVariant &variant);
};
