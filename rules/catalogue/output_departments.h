#pragma once

#include "rules/named_groups.h"

// c_cpbm: the kitchens and bars that make dishes.
class OutputDepartments : public NamedGroups {
public:
    explicit OutputDepartments(Database &db);
};
