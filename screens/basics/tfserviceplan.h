#pragma once

#include "rules/settlement/service_fee_plans.h"
#include "ui/forms/edit_dialog.h"

// One service fee.
class tfserviceplan : public EditDialog {
public:
    tfserviceplan(ServiceFeePlans &plans, const Row *row); // no row: a new one
};
