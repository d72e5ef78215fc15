#include "rules/members/points_plan_setup.h"

#include "core/insert_rows.h"
#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (sql.First("select 1 from c_hyjb where hyjb_jffabh = $1 limit 1", code))
        throw Error("该积分方案已经有会员类型在使用，不能被删除！");
}

QString InWords(const PointsPlan &plan)
{
    const QString points = plan.hyjffa_jf.Shortest() + "分";
    return plan.hyjffa_jffs == PointsPlan::ByVisit ? "每次消费积" + points
                                                   : "每消" + plan.hyjffa_xfje.Text() + "元积" + points;
}

void WriteExclusions(Transaction &change, const QString &code, const PointsPlan &plan)
{
    MustStillExist(change, "c_cpxl", plan.categories, "菜类");
    MustStillExist(change, "c_cpxx", plan.dishes, "菜品");
    change.Execute("delete from c_hyjffamx where hyjffamx_jffabh = $1", code);
    QJsonArray rows;
    const auto add = [&](int kind, const QStringList &codes) {
        for (const QString &excluded : codes)
            rows << QJsonObject{{"hyjffamx_jffabh", code}, {"hyjffamx_lx", kind}, {"hyjffamx_bh", excluded}};
    };
    add(PointsPlanSetup::Category, plan.categories);
    add(PointsPlanSetup::Dish, plan.dishes);
    InsertRows(change, "c_hyjffamx", rows);
}

} // namespace

PointsPlanTerms PointsPlanTerms::From(const Row &row)
{
    return {row.Text("hyjffa_bh"),
            row.Text("hyjffa_mc"),
            row.Int("hyjffa_zt") == 1,
            {row.Int("hyjffa_jffs"), row.Amount("hyjffa_xfje"), row.Amount("hyjffa_jf"), {}, {}}};
}

Rows PointsPlanSetup::List() const { return db_.Query("select * from c_hyjffa order by id"); }

Rows PointsPlanSetup::Exclusions(const QString &code) const
{
    return db_.Query(
        "select c_hyjffamx.id, coalesce(c_cpxl.id, c_cpxx.id) as item, hyjffamx_lx, hyjffamx_bh as bh, "
        "coalesce(cpxl_mc, cpxx_mc) as mc, cpxx_bzdj as dj "
        "from c_hyjffamx left join c_cpxl on hyjffamx_lx = 0 and cpxl_bh = hyjffamx_bh "
        "left join c_cpxx on hyjffamx_lx = 1 and cpxx_bh = hyjffamx_bh "
        "where hyjffamx_jffabh = $1 and coalesce(cpxl_bh, cpxx_bh) is not null order by hyjffamx_lx, c_hyjffamx.id",
        code);
}

bool PointsPlanSetup::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hyjffa", name, exceptCode);
}

QString PointsPlanSetup::Save(const PointsPlanTerms &terms)
{
    const PointsPlan &plan = terms.plan;
    Transaction change(db_);
    const QString code = SaveSetupRow(
        change, "c_hyjffa", "hyjffa_bh", terms.hyjffa_bh,
        {
            {"hyjffa_mc", terms.hyjffa_mc},
            {"hyjffa_jffs", plan.hyjffa_jffs},
            {"hyjffa_xfje", plan.hyjffa_jffs == PointsPlan::ByVisit ? Money{} : plan.hyjffa_xfje},
            {"hyjffa_jf", plan.hyjffa_jf},
            {"hyjffa_zt", terms.hyjffa_zt},
            {"hyjffa_bhmx", !plan.categories.isEmpty() || !plan.dishes.isEmpty()},
            {"hyjffa_bz", InWords(plan)},
        });
    if (terms.hyjffa_bh.isEmpty()) // a type from the head office may name a plan that this branch never had
        change.Execute("update c_hyjb set hyjb_jffabh = '' where hyjb_jffabh = $1", code);
    WriteExclusions(change, code, plan);
    change.Commit();
    return code;
}

void PointsPlanSetup::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void PointsPlanSetup::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_hyjffa where hyjffa_bh = $1",
                   code); // first: it waits for whoever is saving a type with this plan
    RefuseUsed(change, code);
    change.Execute("delete from c_hyjffamx where hyjffamx_jffabh = $1", code);
    change.Commit();
}

void PointsPlanSetup::RemoveExclusion(qint64 id)
{
    Transaction change(db_);
    change.Execute("delete from c_hyjffamx where id = $1", id);
    change.Commit();
}
