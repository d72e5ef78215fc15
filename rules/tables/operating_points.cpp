#include "rules/tables/operating_points.h"

#include "rules/setup_row.h"

OperatingPoint OperatingPoint::From(const Row &row)
{
    return {row.Text("yyzd_bh"), row.Text("yyzd_mc"), row.Text("yyzd_ssbmbh"), row.Text("yyzd_cpfabh"), row.Text("yyzd_bz")};
}

bool OperatingPoints::Enter(LoginState &login, const QString &code) const
{
    const auto point =
        db_.First("select * from c_yyzd where yyzd_bh = $1 or yyzd_xtnz = 1 order by (yyzd_bh = $1) desc, id limit 1", code.trimmed());
    const auto text = [&](const char *column) { return point ? point->Trimmed(column) : QString(); };
    login.PointCode = text("yyzd_bh");
    login.PointName = text("yyzd_mc");
    login.PointMenuPlan = text("yyzd_cpfabh");
    login.PointDept = text("yyzd_ssbmbh");

    login.PointAreaList = Areas(login.PointCode);

    login.MenuPlanCategoryList.clear();
    login.MenuPlanDeptList.clear();
    login.MenuPlanStoreList.clear();
    for (const Row &line : db_.Query("select * from c_cpfamx where cpfamx_cpfabh = $1 order by id", login.PointMenuPlan)) {
        login.MenuPlanCategoryList << line.Trimmed("cpfamx_cpxlbh");
        login.MenuPlanDeptList << line.Trimmed("cpfamx_cpbmbh");
        login.MenuPlanStoreList << line.Trimmed("cpfamx_cpckbh");
    }
    return point.has_value();
}

Rows OperatingPoints::List() const
{
    return db_.Query("select c_yyzd.*, ygbm_mc, cpfa_mc from c_yyzd left join c_ygbm on ygbm_bh = yyzd_ssbmbh"
                     " left join c_cpfa on cpfa_bh = yyzd_cpfabh where yyzd_mkbh = 0 order by yyzd_bh");
}

QStringList OperatingPoints::Areas(const QString &code) const
{
    QStringList areas;
    for (const Row &area : db_.Query("select yyzdqy_qybh from c_yyzdqy where yyzdqy_zdbh = $1 order by id", code))
        areas << area.Trimmed("yyzdqy_qybh");
    return areas;
}

QString OperatingPoints::Save(const OperatingPoint &point)
{
    Transaction change(db_);
    MustStillExist(change, "c_ygbm", point.yyzd_ssbmbh, "部门");
    MustStillExist(change, "c_cpfa", point.yyzd_cpfabh, "出品方案");
    const QString code = SaveSetupRow(change, "c_yyzd", "yyzd_bh", point.yyzd_bh,
                                      {
                                          {"yyzd_mc", point.yyzd_mc},
                                          {"yyzd_ssbmbh", point.yyzd_ssbmbh},
                                          {"yyzd_cpfabh", point.yyzd_cpfabh},
                                          {"yyzd_bz", point.yyzd_bz},
                                      });
    if (point.yyzd_bh.isEmpty()) // handsets may still name a deleted point that had this code
        change.Execute("update c_dcbsz set dcbsz_yyzdbh = '' where dcbsz_yyzdbh = $1", code);
    change.Execute("delete from c_yyzdqy where yyzdqy_zdbh = $1", code);
    change.Execute("insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) select $1, area "
                   "from unnest($2::citext[]) with ordinality one (area, place) order by place",
                   code, point.areas);
    change.Commit();
    return code;
}

void OperatingPoints::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_yyzdqy where yyzdqy_zdbh = $1", code);
    change.Execute("delete from c_yyzd where yyzd_bh = $1", code);
    change.Commit();
}
