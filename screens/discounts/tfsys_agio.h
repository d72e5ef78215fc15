#pragma once

#include "rules/settlement/discount_plans.h"
#include "screens/setup_page.h"

// What makes a bill cheaper.
class tfsys_agio : public SetupPage {
public:
    explicit tfsys_agio(Database &db);

private:
    ListPage::Description EditDiscountPlan(Database &db);

    DiscountPlans plans_;
};
