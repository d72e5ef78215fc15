#pragma once

#include "screens/setup_page.h"

// The member schemes: types, top-up bonus, points plans and packages. Those to which the operator has no right have no
// tab.
class tfsys_member : public SetupPage {
public:
    explicit tfsys_member(Database &db, const SetupVariant &variant = {});
};
