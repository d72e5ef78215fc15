#include "rules/tables/operating_points.h"

bool OperatingPoints::Enter(LoginState &login, const QString &code) const
{
    const auto point =
        db_.First("select * from c_yyzd where yyzd_bh = $1 or yyzd_xtnz = 1 order by (yyzd_bh = $1) desc, id limit 1", code.trimmed());
    const auto text = [&](const char *column) { return point ? point->Text(column).trimmed() : QString(); };
    login.PointCode = text("yyzd_bh");
    login.PointName = text("yyzd_mc");
    login.PointMenuPlan = text("yyzd_cpfabh");
    login.PointDept = text("yyzd_ssbmbh");

    login.PointAreaList.clear();
    for (const Row &area : db_.Query("select yyzdqy_qybh from c_yyzdqy where yyzdqy_zdbh = $1 order by id", login.PointCode))
        login.PointAreaList << area.Text("yyzdqy_qybh").trimmed();

    login.MenuPlanCategoryList.clear();
    login.MenuPlanDeptList.clear();
    login.MenuPlanStoreList.clear();
    for (const Row &line : db_.Query("select * from c_cpfamx where cpfamx_cpfabh = $1 order by id", login.PointMenuPlan)) {
        login.MenuPlanCategoryList << line.Text("cpfamx_cpxlbh").trimmed();
        login.MenuPlanDeptList << line.Text("cpfamx_cpbmbh").trimmed();
        login.MenuPlanStoreList << line.Text("cpfamx_cpckbh").trimmed();
    }
    return point.has_value();
}
