#pragma once

#include "rules/catalogue/all_day_plans.h"
#include "ui/forms/edit_dialog.h"

// When a room that is let by the day costs another one.
class tfalldayplan : public EditDialog {
public:
    tfalldayplan(AllDayPlans &plans, const Row *row); // no row: a new one
};
