/*
 * Stores the points at which tables are opened and puts one of them into the login state. A point
 * is a row in c_yyzd plus its list of areas in c_yyzdqy; Save and Remove change both in one
 * transaction, so a failure leaves neither half done. Entering a point takes two steps: Read
 * fetches the point, its areas and the lines of its output plan, then Enter copies them without
 * touching the database. TableMap takes the areas it shows from that state.
 */
#include "rules/tables/operating_points.h"

#include "core/own_changes.h"
#include "rules/setup_row.h"

namespace {

const QString areasOfPoint = "select yyzdqy_qybh from c_yyzdqy where yyzdqy_zdbh = $1 order by id";

ColumnValues Values(const OperatingPoint &point)
{
    // Save builds this list for the point and for its earlier version, so both have the same
    // columns in the same order.
    return {
        {"yyzd_mc", point.name},
        {"yyzd_ssbmbh", point.department, "c_ygbm", "部门"},
        {"yyzd_cpfabh", point.outputPlan, "c_cpfa", "出品方案"},
        {"yyzd_bz", point.remark},
    };
}

void WriteAreas(Transaction &change, const QString &point, const std::vector<SeenRow> &now,
                const std::vector<SeenRow> &before)
{
    // Unchanged areas stay as they are stored, even if another station has altered them since. A
    // new point without areas also ends here, as `before` is empty by default.
    if (now == before) return;
    HoldSeen(change, "c_ctqy", now, "餐台区域");
    const auto codesOf = [](const std::vector<SeenRow> &areas) {
        QStringList codes;
        for (const SeenRow &area : areas) codes << area.code;
        return codes;
    };
    // Read before the delete, which would leave nothing of the stored list to pass to
    // WithOwnChanges.
    const QStringList stored = TextsOf(change.Query(areasOfPoint, point), "yyzdqy_qybh");
    change.Execute("delete from c_yyzdqy where yyzdqy_zdbh = $1", point);
    // areasOfPoint reads back by id, so the rows go in by their place in the list.
    change.Execute("insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) select $1, area "
                   "from unnest($2::citext[]) with ordinality one (area, place) order by place",
                   point, WithOwnChanges(stored, codesOf(before), codesOf(now)));
}

} // namespace

OperatingPoint OperatingPoint::From(const Row &row)
{
    return {SeenRow::From(row, "yyzd_bh"),
            row.Text("yyzd_mc"),
            {row.Text("yyzd_ssbmbh")},
            {row.Text("yyzd_cpfabh")},
            row.Text("yyzd_bz")};
}

OperatingPoints::Stored OperatingPoints::Read(Database &db, const QString &code)
{
    // True sorts first in descending order, so an exact match wins over the built-in point. The
    // other two queries are put before the first is answered and repeat this choice as a
    // subselect; all three must pick the same point.
    const QString chosen = "from c_yyzd where yyzd_bh = $1 or yyzd_xtnz = 1 order by (yyzd_bh = $1) desc, id limit 1";
    const QString wanted = code.trimmed();
    const LaterRows point = db.QueryLater("select * " + chosen, wanted);
    const LaterRows areas = db.QueryLater(
        "select yyzdqy_qybh from c_yyzdqy where yyzdqy_zdbh = (select yyzd_bh " + chosen + ") order by id", wanted);
    const LaterRows outputs = db.QueryLater(
        "select * from c_cpfamx where cpfamx_cpfabh = (select yyzd_cpfabh " + chosen + ") order by id", wanted);
    return {*point, *areas, *outputs};
}

bool OperatingPoints::Enter(LoginState &login, const Stored &stored)
{
    // A missing point gives empty texts, so nothing of a point entered earlier stays in the login
    // state.
    const auto text = [&](const char *column) {
        return stored.point.empty() ? QString() : stored.point.front().Trimmed(column);
    };
    login.PointCode = text("yyzd_bh");
    login.PointName = text("yyzd_mc");
    login.PointMenuPlan = text("yyzd_cpfabh");
    login.PointDept = text("yyzd_ssbmbh");
    login.PointAreaList = TrimmedTextsOf(stored.areas, "yyzdqy_qybh");
    login.MenuPlanCategoryList = TrimmedTextsOf(stored.outputs, "cpfamx_cpxlbh");
    login.MenuPlanDeptList = TrimmedTextsOf(stored.outputs, "cpfamx_cpbmbh");
    login.MenuPlanStoreList = TrimmedTextsOf(stored.outputs, "cpfamx_cpckbh");
    return !stored.point.empty();
}

Rows OperatingPoints::List() const
{
    return db_.Query("select c_yyzd.*, ygbm_mc, cpfa_mc from c_yyzd left join c_ygbm on ygbm_bh = yyzd_ssbmbh"
                     " left join c_cpfa on cpfa_bh = yyzd_cpfabh where yyzd_mkbh = 0 order by yyzd_bh");
}

QStringList OperatingPoints::Areas(const QString &code) const
{
    return TrimmedTextsOf(db_.Query(areasOfPoint, code), "yyzdqy_qybh");
}

QString OperatingPoints::Save(const OperatingPoint &point, const OperatingPoint &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_yyzd", point.row, Values(point), Values(before));
    if (point.row.IsNew()) // handsets may still name a deleted point that had this code
        change.Execute("update c_dcbsz set dcbsz_yyzdbh = '' where dcbsz_yyzdbh = $1", code);
    WriteAreas(change, code, point.areas, before.areas);
    change.Commit();
    return code;
}

void OperatingPoints::Remove(const SeenRow &point)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_yyzd", point);
    // Otherwise a later point with the same code would start with these areas.
    change.Execute("delete from c_yyzdqy where yyzdqy_zdbh = $1", point.code);
    change.Commit();
}
