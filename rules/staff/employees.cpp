#include "rules/staff/employees.h"

Rows Employees::ServingGuests() const { return db_.Query("select * from c_ygxx where ygxx_sycy <> 0 order by ygxx_bh"); }
