#include "rules/stock/goods_types.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from s_spxx where spxx_lxbh = $1 limit 1", code).empty())
        throw Error("已经存在该类型的商品，不允许删除该商品类型！");
}

} // namespace

Rows GoodsTypes::List() const { return db_.Query("select * from s_splx order by splx_bh"); }

bool GoodsTypes::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "s_splx", name, exceptCode);
}

QString GoodsTypes::Save(const GoodsType &type)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "s_splx", "splx_bh", type.splx_bh, {{"splx_mc", type.splx_mc}, {"splx_bz", type.splx_bz}});
    change.Commit();
    return code;
}

void GoodsTypes::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void GoodsTypes::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from s_splx where splx_bh = $1", code); // first: it waits for whoever is naming it just now
    RefuseUsed(change, code);
    change.Commit();
}
