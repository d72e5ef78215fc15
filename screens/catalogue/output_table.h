#pragma once

#include "rules/catalogue/output_plan_setup.h"
#include "ui/lists/grid.h"

// Who makes the dishes of each small category, and from which warehouse: all of it is chosen in place.
class OutputTable : public Grid {
public:
    OutputTable(const Rows &categories, std::vector<Option> departments, std::vector<Option> warehouses);

    std::vector<PlannedOutput> Value() const;
    // The first category for which only one of the two is chosen, in words; "" when there is none.
    QString WhatIsMissing() const;

private:
    const std::vector<Option> departments_, warehouses_;
};
