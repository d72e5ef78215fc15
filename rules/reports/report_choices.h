#pragma once

#include "core/database.h"

// What a report can be narrowed to.
enum class ReportChoice { TableType, DishCategory, OutputDepartment, GoodsType, Employee, Operator, CommissionPlan };

Rows NamesOf(Sql &sql, ReportChoice choice); // in the column "name"
