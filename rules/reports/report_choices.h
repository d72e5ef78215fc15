#pragma once

#include "core/database.h"

// What a report can be narrowed to.
enum class ReportChoice { TableType, DishCategory, OutputDepartment, GoodsType, Employee, CommissionPlan };

Rows NamesOf(Sql &sql, ReportChoice choice); // in the column "name"
