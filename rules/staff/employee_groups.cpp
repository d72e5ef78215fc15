/*
 * Tells NamedGroups which table to keep, employee types or departments, and which queries find a
 * group still in use, each with the message shown when it can't be deleted.
 */
#include "rules/staff/employee_groups.h"

// Departments need one query for two tables, since both share a message.
EmployeeGroups::EmployeeGroups(Database &db, GroupedBy kind)
    : NamedGroups(db, kind == GroupedBy::Type ? "c_yglx" : "c_ygbm",
                  kind == GroupedBy::Type
                      ? std::vector<Use>{{"select 1 from c_ygxx where ygxx_yglxbh = $1",
                                          "已经存在属于该类型的员工信息，该员工类型不允许删除！"},
                                         {"select 1 from c_ygtc where ygtc_yglxbh = $1",
                                          "已经存在该类型员工的提成设置，该员工类型不允许删除！"}}
                      : std::vector<Use>{{"select 1 from c_yyzd where yyzd_ssbmbh = $1 union all select 1 from c_ygxx "
                                          "where ygxx_ygbmbh = $1",
                                          "该部门信息已经在“营业站点”或“员工信息”设置中被引用，不允许删除！"}}),
      kind_(kind)
{
}
