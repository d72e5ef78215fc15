#pragma once

#include "rules/settlement/discount_plans.h"
#include "screens/setup_page.h"

// What makes a bill cheaper.
class tfsys_agio : public SetupPage {
public:
    explicit tfsys_agio(Database &db, const SetupVariant &variant = {});

private:
    ListPage::Description EditDiscountPlan(Database &db);
    ListPage::Description EditSpecialPrice(Database &db);
    QString MenuInView() const; // empty when neither the filter nor a row names one

    DiscountPlans plans_;
    ListPage *specials_ = nullptr;
};
