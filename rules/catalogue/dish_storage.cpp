/*
 * Reads and writes a dish together with its component lines in c_cpcf. Adding and changing both
 * work inside the caller's transaction, which the caller must commit. Each saves the c_cpxx row
 * first, then the components, and ends with Complete, because that derives columns from what was
 * just written. A change merges its components with those stored now and then checks that they
 * still suit the kind of dish.
 */
#include "rules/catalogue/dish_storage.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/own_changes.h"
#include "core/pinyin.h"
#include "rules/catalogue/price_change.h"
#include "rules/setup_row.h"

namespace {

const QString builtInMenu = "00000000000001";

// What follows from its category and its components.
void Complete(Transaction &change, const QString &code)
{
    // cpxx_sfyzhcf becomes 1 if c_cpcf has a line for the dish, otherwise 0, so this must run
    // after the components are written. The big category is copied from the small one.
    change.Execute("update c_cpxx set cpxx_dlbh = cpxl_ssdlbh, "
                   "cpxx_sfyzhcf = exists (select from c_cpcf where cpcf_cpbh = cpxx_bh)::integer "
                   "from c_cpxl where cpxl_bh = cpxx_xlbh and cpxx_bh = $1",
                   code);
}

// Some columns are not taken as they stand: the mnemonics are made anew from the names, a plan is
// kept only for a dish charged by time, and printing of parts only for a set menu.
ColumnValues Values(const Dish &dish)
{
    return {
        {"cpxx_mc", dish.name},
        {"cpxx_mc1", dish.alias1},
        {"cpxx_mc2", dish.alias2},
        {"cpxx_jm", MakeMnemonicCode(dish.name)},
        {"cpxx_jm1", MakeMnemonicCode(dish.alias1)},
        {"cpxx_jm2", MakeMnemonicCode(dish.alias2)},
        {"cpxx_xlbh", dish.category, "c_cpxl", "菜品类别"},
        {"cpxx_txm", dish.barcode},
        {"cpxx_jgsj", dish.minutesToMake},
        {"cpxx_dw", dish.unit},
        {"cpxx_cbj", dish.cost},
        {"cpxx_jjfs", dish.pricing},
        {"cpxx_jsfabh", dish.pricing == Dish::ByTime ? dish.hourPlan : SeenRow(), "c_jszd", "计时方案",
         ColumnValue::WithPrevious},
        {"cpxx_bzdj", dish.standardPrice},
        {"cpxx_hydj", dish.memberPrice},
        {"cpxx_sftcxm", dish.isSetMenu},
        {"cpxx_sfsjc", dish.hasMarketPrice},
        {"cpxx_sfcyzdxf", dish.leftOutOfMinimum},
        {"cpxx_sfxycz", dish.needsWeighing},
        {"cpxx_sfjy", dish.isStopped},
        {"cpxx_sfdytcmx", dish.isSetMenu && dish.printsParts},
    };
}

void ComponentsMustExist(Transaction &change, const std::vector<DishComponent> &components)
{
    std::vector<SeenRow> goods, dishes;
    // The two kinds live in different tables, so the codes are split before they are checked:
    // goods against s_spxx, the rest against c_cpxx.
    for (const DishComponent &component : components)
        (component.kind == DishComponent::Goods ? goods : dishes).push_back({component.code, component.id});
    HoldSeen(change, "s_spxx", goods, "物料");
    HoldSeen(change, "c_cpxx", dishes, "菜品");
}

// Replaces the whole list, so it must be given all components, not just the changed ones. An empty
// list leaves the dish without any.
void WriteComponents(Transaction &change, const QString &dish, const std::vector<DishComponent> &components)
{
    ComponentsMustExist(change, components);
    QJsonArray rows;
    for (const DishComponent &component : components)
        rows << QJsonObject{{"cpcf_cpbh", dish},
                            {"cpcf_cfbh", component.code},
                            {"cpcf_cflx", component.kind},
                            {"cpcf_cfsl", Json(component.quantity)}};
    change.Execute("delete from c_cpcf where cpcf_cpbh = $1", dish);
    InsertRows(change, "c_cpcf", rows);
}

// A deleted dish may have had the code that was drawn: what still hangs on it isn't meant for the new one.
void ForgetOld(Transaction &change, const QString &code)
{
    // Only for a code that was drawn. Each table below refers to dishes by code, so its old lines
    // would otherwise apply to the new dish at once.
    change.Execute("delete from c_tjcp where tjcp_cpbh = $1", code);
    change.Execute("delete from c_zdjd where zdjd_cpbh = $1", code);
    change.Execute("delete from c_ygtc where ygtc_cpbh = $1", code);
    change.Execute("delete from c_hyjcmx where hyjcmx_cpbh = $1", code);
    change.Execute("delete from c_yhfamx where (yhfamx_yhlx = 2 and yhfamx_xmbh = $1) or yhfamx_tjxmbh = $1", code);
    change.Execute("delete from c_hyjffamx where hyjffamx_lx = 1 and hyjffamx_bh = $1", code);
    change.Execute("delete from c_ydcp where ydcp_cpbh = $1", code);
    // The goods themselves stay; only their tie to the old dish is cut.
    change.Execute("update s_spxx set spxx_zjxs = 0, spxx_xsbh = '' where spxx_xsbh = $1", code);
    // What members have bought stays on record.
    change.Execute("update c_hyjcjl set hyjcjl_cpbh = '-1' where hyjcjl_cpbh = $1", code);
}

// Another station may have made it a set menu meanwhile, or no longer one.
void MustFitTogether(Transaction &change, const QString &code)
{
    // cpcf_cflx is 0 for goods and 1 for dishes, cpxx_sftcxm is 1 for a set menu, so the two must
    // be equal on every line. A set menu (1) with a goods line (0) gives a row and is refused. A
    // dish without components passes.
    if (change.First("select 1 from c_cpxx join c_cpcf on cpcf_cpbh = cpxx_bh "
                     "where cpxx_bh = $1 and cpcf_cflx <> cpxx_sftcxm limit 1",
                     code))
        throw Error("其他操作员刚刚修改了该菜品的组合成份，套餐只能包含菜品，其它菜品只能包含物料。请重新打开后修改！");
}

} // namespace

std::optional<Dish> LoadDish(Sql &sql, const QString &code)
{
    const auto row = sql.First("select * from c_cpxx where cpxx_bh = $1", code);
    if (!row) return {};
    Dish dish = Dish::From(*row);
    // Each join takes only its own kind, so a code used in both tables can't bring the wrong name.
    // A component that no longer exists still gets a line, with an empty name, cost 0 and id 0.
    for (const Row &component :
         sql.Query("select cpcf_cflx, cpcf_cfbh, cpcf_cfsl, coalesce(spxx_mc, cpxx_mc, '') as name, coalesce(spxx_dw, "
                   "cpxx_dw, '') as dw, coalesce(spxx_dj, cpxx_cbj, 0) as cb, coalesce(s_spxx.id, c_cpxx.id, 0) as id "
                   "from c_cpcf left join s_spxx on cpcf_cflx = 0 and spxx_bh = cpcf_cfbh "
                   "left join c_cpxx on cpcf_cflx = 1 and cpxx_bh = cpcf_cfbh where cpcf_cpbh = $1 order by c_cpcf.id",
                   code))
        dish.components.push_back(DishComponent::From(component));
    return dish;
}

QString AddDish(Transaction &change, const Dish &dish, ShortNumber number, OnMenu menu)
{
    ColumnValues values = Values(dish);
    if (number == ShortNumber::Drawn)
        values.push_back({"cpxx_dbh", DocumentNumbers(change).MakeItemCode("c_cpxx", "cpxx_dbh")});
    // dish.code may be empty; from here on the code that comes back is the one to use.
    const QString code = SaveSetupRow(change, "c_cpxx", {dish.code}, values, {});
    if (dish.code.isEmpty()) ForgetOld(change, code); // a typed code may bring a dish back: what hangs on it stays
    WriteComponents(change, code, dish.components);
    Complete(change, code);
    if (menu == OnMenu::None) return code;
    // One pass over c_cd gives a single line even for a menu that is both built-in and default. If
    // a menu still has a line for this code, its prices are overwritten.
    change.Execute("insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) "
                   "select cd_bh, $1, $2, $3 from c_cd where cd_bh = $4 or cd_mr <> 0 "
                   "on conflict (cdmx_cdbh, cdmx_cpbh) do update set cdmx_cpbzdj = $2, cdmx_cphydj = $3",
                   code, dish.standardPrice, dish.memberPrice, builtInMenu);
    return code;
}

void ChangeDish(Transaction &change, const Dish &dish, const Dish &before)
{
    SaveSetupRow(change, "c_cpxx", dish.Seen(), Values(dish), Values(before));
    // Menus get the old prices along with the new ones.
    if (dish.menusFollow)
        ChangeMenus(change,
                    {{dish.code, before.standardPrice, before.memberPrice, dish.standardPrice, dish.memberPrice}});
    const bool isMadeOtherwise = dish.components != before.components;
    if (isMadeOtherwise) {
        const auto key = [](const DishComponent &component) { return std::pair(component.kind, component.code); };
        // Takes the list stored now, the one the editor started from and the one it wants. Kind
        // and code together identify a line, since goods "001" and dish "001" are different
        // components.
        WriteComponents(
            change, dish.code,
            WithOwnChanges(LoadDish(change, dish.code)->components, before.components, dish.components, key));
    }
    // Also needed when only the set menu switch was changed: the stored components may then be of
    // the wrong kind.
    if (isMadeOtherwise || dish.isSetMenu != before.isSetMenu) MustFitTogether(change, dish.code);
    Complete(change, dish.code); // its category may have moved to another big one
}
