/*
 * Maintains the warehouses and what hangs on them: the one default, the output plans that draw
 * from them, and leftovers under a reused code. Save does all of this in one transaction, in an
 * order that matters. Remove and MustBeUnused share one test of use.
 */
#include "rules/stock/warehouses.h"

#include "rules/catalogue/dish_categories.h"
#include "rules/setup_row.h"
#include "rules/stock/stock_balances.h"

namespace {

// Takes any Sql, so that it can run on the plain connection or inside a transaction. Mere stock
// rows count as use only if the rules say so.
void RefuseUsed(Sql &sql, const QString &code, const CatalogueRules &rules)
{
    const auto uses = sql.Query(
        "select 1 from c_cpfamx where cpfamx_cpckbh = $1 union all select 1 from c_bkkdwl where bkkdwl_ckbh = $1"
        " union all select 1 from s_djmx where djmx_ckbh = $1"
        " union all select 1 from s_kc where $2 and kc_ckbh = $1"
        " union all select 1 from s_djxx where $1 in (djxx_rkckbh, djxx_ckckbh) limit 1",
        code, rules.stockRowsAreUse);
    if (!uses.empty()) throw Error("该仓库信息已经被使用，不允许删除！");
}

// The built-in flag is read by From but not written here, so saving can't change it.
ColumnValues Values(const Warehouse &warehouse)
{
    return {
        {"ckxx_mc", warehouse.name},
        {"ckxx_mr", warehouse.isDefault},
        {"ckxx_jy", warehouse.isStopped},
        {"ckxx_bz", warehouse.remark},
    };
}

} // namespace

Warehouse Warehouse::From(const Row &row)
{
    return {SeenRow::From(row, "ckxx_bh"), row.Text("ckxx_mc"), row.Flag("ckxx_mr"),
            row.Flag("ckxx_jy"),           row.Text("ckxx_bz"), row.Flag("ckxx_xtnz")};
}

Rows Warehouses::List() const { return db_.Query("select * from s_ckxx order by ckxx_bh"); }

Rows Warehouses::Usable() const { return db_.Query("select * from s_ckxx where ckxx_jy = 0 order by id"); }

// Should several be marked, the one with the highest id wins.
QString Warehouses::DefaultCode() const
{
    return db_.Value("select ckxx_bh from s_ckxx where ckxx_mr <> 0 order by id desc");
}

std::optional<Row> Warehouses::ReplacedBy(const SeenRow &warehouse) const
{
    // A category with several plan rows counts once. There is no answer if the warehouse is the
    // default itself, or if no category draws from the default.
    return db_.First("select ckxx_mc as name, count(distinct cpxl_bh) as categories from s_ckxx "
                     "join c_cpfamx on cpfamx_cpckbh = ckxx_bh join c_cpxl on cpxl_bh = cpfamx_cpxlbh "
                     "where ckxx_bh = $1 and ckxx_bh <> $2 group by ckxx_mc",
                     WarehouseForNew(db_), warehouse.code);
}

bool Warehouses::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "s_ckxx", name, exceptCode);
}

QString Warehouses::Save(const Warehouse &warehouse, const Warehouse &before)
{
    Transaction change(db_);
    // Tested only when it becomes stopped, so one that is stopped already can still be edited.
    if (warehouse.isStopped && !before.isStopped &&
        change.First("select 1 from c_cpfamx where cpfamx_cpckbh = $1 limit 1", warehouse.row.code))
        throw Error("该仓库正在被出品方案使用，不允许停止使用！");
    // Must be read before the marks change below; afterwards the old default could no longer be
    // told.
    const QString replaced = WarehouseForNew(change);
    if (warehouse.isDefault && !before.isDefault) change.Execute("update s_ckxx set ckxx_mr = 0 where ckxx_mr <> 0");
    const QString code = SaveSetupRow(change, "s_ckxx", warehouse.row, Values(warehouse), Values(before));
    if (warehouse.row.IsNew()) { // a deleted one may have had this code
        // Otherwise the new warehouse would start with the count sheet and balances of the deleted
        // one.
        change.Execute("delete from s_kcpd where kcpd_zt = 0 and kcpd_ckbh = $1", code);
        StockBalances::ForgetWarehouse(change, code);
    }
    // With 01 replaced by 02, plan rows on 01 move to 02 and those on 03 stay.
    if (warehouse.takesOver)
        change.Execute("update c_cpfamx set cpfamx_cpckbh = $1 where cpfamx_cpckbh = $2", code, replaced);
    change.Commit();
    return code;
}

// Holds no lock, so the answer may be outdated at once; Remove asks again.
void Warehouses::MustBeUnused(const QString &code) const { RefuseUsed(db_, code, rules_); }

void Warehouses::Remove(const SeenRow &warehouse)
{
    Transaction change(db_);
    RemoveSetupRow(change, "s_ckxx", warehouse); // waits for a document that is being saved
    // Asked after the wait above, so that a document saved meanwhile is found. The throw comes
    // before the commit, so the removal doesn't take effect.
    RefuseUsed(change, warehouse.code, rules_);
    change.Commit();
}
