#pragma once

#include "rules/catalogue/meal_periods.h"
#include "ui/forms/edit_dialog.h"

// One meal period.
class TFtimegroup : public EditDialog {
public:
    TFtimegroup(MealPeriods &periods, const Row *row); // no row: a new one
};
