#pragma once

#include "screens/tables/table_form.h"

// Up to fifty new ones, numbered through.
class TableSeries : public TableForm {
public:
    TableSeries(TableSetup &tables, TableTypes &types, Areas &areas);
};
