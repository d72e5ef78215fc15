/*
 * Fetches the names a report can be narrowed to, with one query for each kind of choice.
 */
#include "rules/reports/report_choices.h"

Rows NamesOf(Sql &sql, ReportChoice choice)
{
    switch (choice) {
    case ReportChoice::TableType: return sql.Query("select ctlx_mc as name from c_ctlx order by ctlx_bh");
    case ReportChoice::DishCategory: return sql.Query("select cpxl_mc as name from c_cpxl order by cpxl_bh");
    case ReportChoice::OutputDepartment: return sql.Query("select cpbm_mc as name from c_cpbm order by cpbm_bh");
    case ReportChoice::GoodsType: return sql.Query("select splx_mc as name from s_splx order by splx_bh");
    case ReportChoice::Employee: return sql.Query("select ygxx_mc as name from c_ygxx order by ygxx_bh");
    // Plans are sorted by their name, the other choices by their number.
    case ReportChoice::CommissionPlan: return sql.Query("select tcfa_mc as name from c_tcfa order by 1");
    }
    // Reached only with a value outside the enum, for which there are no names.
    return {};
}
