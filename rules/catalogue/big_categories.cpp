#include "rules/catalogue/big_categories.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_cpxx where cpxx_dlbh = $1 limit 1", code).empty())
        throw Error("已经存在该大类菜品，不允许删除该菜品大类信息！");
    if (!sql.Query("select 1 from c_cpxl where cpxl_ssdlbh = $1 limit 1", code).empty())
        throw Error("已经存在属于该大类的菜品小类，该菜品大类不允许删除！");
}

} // namespace

Rows BigCategories::List() const { return db_.Query("select * from c_cpdl where cpdl_xtnz = 0 order by cpdl_bh"); }

Rows BigCategories::All() const { return db_.Query("select * from c_cpdl order by cpdl_bh"); }

bool BigCategories::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cpdl", name, exceptCode);
}

QString BigCategories::Save(const BigCategory &category)
{
    Transaction change(db_);
    const QString code =
        SaveSetupRow(change, "c_cpdl", "cpdl_bh", category.cpdl_bh, {{"cpdl_mc", category.cpdl_mc}, {"cpdl_bz", category.cpdl_bz}});
    if (category.cpdl_bh.isEmpty()) // discounts of a deleted category that had this code
        change.Execute("delete from c_yhfamx where yhfamx_yhlx = 0 and yhfamx_xmbh = $1", code);
    change.Commit();
    return code;
}

void BigCategories::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void BigCategories::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_cpdl where cpdl_bh = $1", code); // first: it waits for whoever is naming it just now
    RefuseUsed(change, code);
    change.Commit();
}
