#pragma once

#include "rules/named_groups.h"

// What sorts the employees: their types (c_yglx) and the house's departments (c_ygbm).
enum class GroupedBy { Type, Department };

class EmployeeGroups : public NamedGroups {
public:
    EmployeeGroups(Database &db, GroupedBy kind);

    GroupedBy Kind() const { return kind_; }

private:
    GroupedBy kind_;
};
