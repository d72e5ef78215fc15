#pragma once

#include "rules/settlement/discount_plans.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// A discount plan with its special rates.
class tfagioplan : public EditDialog {
public:
    tfagioplan(Database &db, const Row *row, const SetupVariant &variant = {}); // no row: a new one

private:
    DiscountPlans plans_;
};
