/*
 * Serves the dish catalogue: lists, checks, and changes that each run in one transaction. Loading
 * and writing a dish with its components is left to the functions in dish_storage, while this
 * class opens the transaction and commits it. An Error thrown on the way leaves Commit unreached.
 */
#include "rules/catalogue/dishes.h"

#include "core/document_numbers.h"
#include "rules/catalogue/dish_storage.h"
#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    // One hit is enough, hence the limit. Lines in c_tempa count only with a quantity above 0, and
    // components only when of kind 1, because a goods code may be the same as a dish code.
    const auto uses = sql.Query("select 1 from c_bkkdmx where bkkdmx_cpbh = $1 union all "
                                "select 1 from c_bkkdtc where bkkdtc_tccpbh = $1 union all "
                                "select 1 from c_tempa where cpbh = $1 and cpsl > 0 union all "
                                "select 1 from c_cpcf where cpcf_cflx = 1 and cpcf_cfbh = $1 limit 1",
                                code);
    if (!uses.empty()) throw Error("该菜品已经发生过业务或存在以该菜品为成份的套餐，不允许删除！");
}

} // namespace

Rows Dishes::List() const
{
    return db_.Query("select c_cpxx.*, cpxl_mc, cpdl_mc from c_cpxx join c_cpxl on cpxl_bh = cpxx_xlbh "
                     "join c_cpdl on cpdl_bh = cpxl_ssdlbh order by cpxx_bh");
}

Rows Dishes::Components(DishComponent::Kind kind, const QString &exceptDish) const
{
    // Both queries give the same columns, with quantity 1 to start from, so the rows can be read
    // alike. exceptDish matters only for dishes.
    if (kind == DishComponent::Goods)
        return db_.Query("select id, 0 as cpcf_cflx, spxx_bh as cpcf_cfbh, 1 as cpcf_cfsl, spxx_mc as name, "
                         "spxx_dw as dw, spxx_dj as cb, spxx_lxbh as type, spxx_jm as mnemonic, spxx_txm as barcode "
                         "from s_spxx where spxx_jy = 0 order by spxx_bh");
    // Set menus are left out, so none can be chosen as part of another, and exceptDish keeps a
    // dish from containing itself.
    return db_.Query("select id, 1 as cpcf_cflx, cpxx_bh as cpcf_cfbh, 1 as cpcf_cfsl, cpxx_mc as name, "
                     "cpxx_dw as dw, cpxx_cbj as cb, cpxx_xlbh as type, cpxx_jm as mnemonic, cpxx_txm as barcode "
                     "from c_cpxx where cpxx_sftcxm = 0 and cpxx_bh <> $1 "
                     "order by cpxx_bh",
                     exceptDish);
}

QString Dishes::ProposedCode() const { return DocumentNumbers(db_).MakeDocNo("c_cpxx", "cpxx_bh"); }

bool Dishes::IsCodeTaken(const QString &code) const
{
    return !db_.Query("select 1 from c_cpxx where cpxx_bh = $1", code).empty();
}

bool Dishes::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cpxx", name, exceptCode);
}

std::optional<Dish> Dishes::Find(const QString &code) const { return LoadDish(db_, code); }

QString Dishes::Add(const Dish &dish)
{
    Transaction change(db_);
    const QString code = AddDish(change, dish);
    change.Commit();
    return code;
}

QString Dishes::Change(const Dish &dish, const Dish &before)
{
    Transaction change(db_);
    ChangeDish(change, dish, before);
    change.Commit();
    return dish.code;
}

void Dishes::SetMnemonic(const SeenRow &dish, const QString &mnemonic)
{
    // Goes by id, so no changed row means that the dish is gone.
    if (db_.Change("update c_cpxx set cpxx_jm = $2 where id = $1", dish.id, mnemonic) == 0)
        throw Error("该菜品已被其他操作员删除！");
}

void Dishes::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void Dishes::Remove(const SeenRow &dish)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_cpxx", dish);
    // Checked again inside the transaction, whatever MustBeUnused said earlier, since the dish may
    // have been ordered in between.
    RefuseUsed(change, dish.code);
    change.Execute("delete from c_cdmx where cdmx_cpbh = $1", dish.code);
    // These are the dish's own components. Lines that name it as a part of a set menu have already
    // made RefuseUsed throw.
    change.Execute("delete from c_cpcf where cpcf_cpbh = $1", dish.code);
    change.Commit();
}
