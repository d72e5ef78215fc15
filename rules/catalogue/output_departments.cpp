/*
 * Ties the departments to c_cpbm and to the two tables whose references forbid deleting one.
 */
#include "rules/catalogue/output_departments.h"

OutputDepartments::OutputDepartments(Database &db)
    : NamedGroups(
          db, "c_cpbm",
          {{"select 1 from c_cpfamx where cpfamx_cpbmbh = $1 union all select 1 from s_djxx where djxx_ywdwbh = $1",
            "该出品部已经在“出品方案”设置中被引用或者已经做过领料开单，不允许删除！"}})
{
}
