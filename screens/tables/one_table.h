#pragma once

#include "screens/tables/table_form.h"

// One table.
class OneTable : public TableForm {
public:
    OneTable(TableSetup &tables, TableTypes &types, Areas &areas, const Row *row); // no row: a new one
};
