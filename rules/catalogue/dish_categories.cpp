#include "rules/catalogue/dish_categories.h"

#include "core/document_numbers.h"
#include "rules/setup_row.h"

namespace {

// Plan, department and warehouse that every restaurant has.
const QString builtIn = "00000000000001";

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_cpxx where cpxx_xlbh = $1 limit 1", code).empty())
        throw Error("已经存在该小类菜品，不允许删除该菜品小类信息！");
}

// A deleted category may have had the code: what still hangs on it isn't meant for the new one.
void ForgetOld(Transaction &change, const QString &code)
{
    change.Execute("delete from c_yhfamx where yhfamx_yhlx = 1 and yhfamx_xmbh = $1", code);
    change.Execute("delete from c_hyjffamx where hyjffamx_lx = 0 and hyjffamx_bh = $1", code);
    change.Execute("delete from c_cpfamx where cpfamx_cpxlbh = $1", code);
    change.Execute("delete from c_xpfldy where xpfldy_cpxlbh = $1", code);
    // Cooking requests stay, for all dishes.
    change.Execute("update c_zzyq set zzyq_cpxlbh = '-1' where zzyq_cpxlbh = $1", code);
}

// In the built-in plan and the default one.
void Plan(Transaction &change, const QString &code)
{
    change.Execute("insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh) "
                   "select cpfa_bh, $2, $1::citext, $3 from c_cpfa where cpfa_bh = $1::citext or cpfa_mr <> 0",
                   builtIn, code, WarehouseForNew(change));
}

ColumnValues Values(const DishCategory &category)
{
    return {
        {"cpxl_mc", category.name},
        {"cpxl_ssdlbh", category.bigCategory, "c_cpdl", "菜品大类"},
        {"cpxl_bz", category.remark},
        {"cpxl_printbackbill", category.offKitchenTickets},
        {"cpxl_printcheckbill", category.offCheckTickets},
    };
}

} // namespace

DishCategory DishCategory::From(const Row &row)
{
    return {SeenRow::From(row, "cpxl_bh"),  row.Text("cpxl_mc"),
            {row.Text("cpxl_ssdlbh")},      row.Text("cpxl_bz"),
            row.Flag("cpxl_printbackbill"), row.Flag("cpxl_printcheckbill")};
}

Rows DishCategories::List() const
{
    return db_.Query(
        "select c_cpxl.*, cpdl_mc from c_cpxl left join c_cpdl on cpdl_bh = cpxl_ssdlbh where cpxl_xtnz = 0 "
        "order by cpxl_bh");
}

bool DishCategories::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cpxl", name, exceptCode);
}

QString DishCategories::Save(const DishCategory &category, const DishCategory &before, NewCode form)
{
    Transaction change(db_);
    SeenRow row = category.row;
    if (row.IsNew() && form == NewCode::Dated) {
        DocumentNumbers numbers(change);
        constexpr int counterDigits = 4;
        row.code = numbers.TakeNumbers("c_cpxl", "cpxl_bh", numbers.DayStem(), counterDigits, 1).first();
    }
    const QString code = SaveSetupRow(change, "c_cpxl", row, Values(category), Values(before));
    if (row.IsNew()) {
        ForgetOld(change, code);
        Plan(change, code);
    }
    change.Commit();
    return code;
}

void DishCategories::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void DishCategories::Remove(const SeenRow &category)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_cpxl", category);
    RefuseUsed(change, category.code);
    change.Commit();
}

Rows DishCategoryTree(Sql &sql)
{
    return sql.Query(
        "select c_cpdl.id as big, c_cpxl.id, cpdl_bh, cpdl_mc, cpxl_bh, cpxl_mc from c_cpdl left "
        "join c_cpxl on cpxl_ssdlbh = cpdl_bh and cpxl_xtnz = 0 where cpdl_xtnz = 0 order by cpdl_bh, cpxl_bh");
}

Rows SmallDishCategories(Sql &sql)
{
    return sql.Query("select cpxl_bh, cpxl_mc from c_cpxl where cpxl_xtnz = 0 order by cpxl_bh");
}

QString WarehouseForNew(Sql &sql)
{
    const QString ticked = sql.Value("select ckxx_bh from s_ckxx where ckxx_mr <> 0 and ckxx_jy = 0 order by id desc");
    return ticked.isEmpty() ? builtIn : ticked;
}
