/*
 * Keeps menus and the dishes on them, each with a standard and a member price. An editor gets
 * dishes as rows, from a menu or from the full list under the same column names, and hands back
 * the rows before and after editing. Saving compares the two and writes the differences, so what
 * others changed meanwhile on the same menu stays. Menu and dishes are written in one transaction.
 */
#include "rules/catalogue/menus.h"

#include "core/insert_rows.h"
#include "core/made_row.h"
#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_ctlx where ctlx_cdbh = $1 limit 1", code).empty())
        throw Error("已经存在使用该菜单的餐台类型，该菜单信息不允许删除！");
}

// A dish that was deleted meanwhile is left out. Of one that stands on the menu, only the price that was changed is
// written.
void WriteDishes(Transaction &change, const QString &menu, const Rows &dishes, const Rows &before)
{
    // Keyed by the dish's id. Each dish still listed is taken out below, so what remains at the
    // end was removed by the user.
    std::map<qint64, MenuDish> old;
    for (const Row &row : before) old.emplace(row.Id(), MenuDish::From(row));
    QJsonArray priced;
    QStringList withStandard, withMember;
    for (const Row &row : dishes) {
        const MenuDish dish = MenuDish::From(row);
        const auto was = old.extract(dish.id);
        // A dish that wasn't there before counts as changed in both prices.
        const bool hasStandard = !was || was.mapped().standardPrice != dish.standardPrice;
        const bool hasMember = !was || was.mapped().memberPrice != dish.memberPrice;
        // An unchanged dish has already left old, so it is neither written nor deleted.
        if (!hasStandard && !hasMember) continue;
        if (hasStandard) withStandard << dish.code;
        if (hasMember) withMember << dish.code;
        // The place makes the insert follow the order of the list. A dish must be listed once at
        // most: PostgreSQL refuses to update the same row twice in one such insert.
        priced << QJsonObject{{"place", priced.size()},
                              {"id", dish.id},
                              {"standard", Json(dish.standardPrice)},
                              {"member", Json(dish.memberPrice)}};
    }
    QStringList gone;
    for (const auto &[id, dish] : old) gone << QString::number(id);
    // Menu entries hold the dish's code, so the ids are resolved through c_cpxx. Dishes that
    // someone else has added meanwhile aren't in the list and stay.
    change.Execute("delete from c_cdmx using c_cpxx "
                   "where cdmx_cdbh = $1 and cpxx_bh = cdmx_cpbh and c_cpxx.id = any($2::bigint[])",
                   menu, gone);
    // If the standard price goes from 30 to 32 and the member price stays 28, the code is in $3
    // but not in $4: an existing entry gets 32 and keeps whatever member price is stored now. If
    // the entry has vanished meanwhile, it is inserted with both prices.
    change.Execute(
        "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) select $1, cpxx_bh, standard, member "
        "from json_to_recordset($2) dish (place integer, id bigint, standard numeric, member numeric) "
        "join c_cpxx using (id) order by place "
        "on conflict (cdmx_cdbh, cdmx_cpbh) do update set "
        "cdmx_cpbzdj = case when c_cdmx.cdmx_cpbh = any($3::citext[]) then excluded.cdmx_cpbzdj "
        "else c_cdmx.cdmx_cpbzdj end, "
        "cdmx_cphydj = case when c_cdmx.cdmx_cpbh = any($4::citext[]) then excluded.cdmx_cphydj "
        "else c_cdmx.cdmx_cphydj end",
        menu, priced, withStandard, withMember);
}

// The dishes aren't among these columns; WriteDishes stores them in c_cdmx.
ColumnValues Values(const Menu &menu)
{
    return {{"cd_mc", menu.name}, {"cd_mr", menu.isDefault}, {"cd_bz", menu.remark}};
}

} // namespace

// Needs the column names that Dishes and AllDishes select. The id is that of the dish, not of the
// menu entry; WriteDishes relies on this.
MenuDish MenuDish::From(const Row &row)
{
    return {row.Id(),
            row.Text("cpxx_bh"),
            row.Text("cpxx_mc"),
            row.Text("cpxx_jm"),
            row.Text("cpxx_xlbh"),
            row.Text("cpxl_mc"),
            row.Amount("cdmx_cpbzdj"),
            row.Amount("cdmx_cphydj"),
            row.Flag("price_agreed")};
}

// The counterpart of From, with the same columns, so that an edited dish can go back into the rows
// that Save compares.
Row MenuDish::AsRow() const
{
    return MakeRow({{"id", id},
                    {"cpxx_bh", code},
                    {"cpxx_mc", name},
                    {"cpxx_jm", mnemonic},
                    {"cpxx_xlbh", category},
                    {"cpxl_mc", categoryName},
                    {"cdmx_cpbzdj", standardPrice},
                    {"cdmx_cphydj", memberPrice},
                    {"price_agreed", isPriceAgreed}});
}

// Leaves out the dishes, which are read separately with Dishes.
Menu Menu::From(const Row &row)
{
    return {SeenRow::From(row, "cd_bh"), row.Text("cd_mc"), row.Flag("cd_mr"), row.Text("cd_bz")};
}

Rows Menus::List() const { return db_.Query("select * from c_cd order by cd_bh"); }

// When no menu is marked as default, the one with the lowest code is taken.
QString Menus::DefaultCode() const { return db_.Value("select cd_bh from c_cd order by cd_mr desc, cd_bh limit 1"); }

Rows Menus::Dishes(const QString &code) const
{
    // price_agreed is true when either cpxx_sfsjc or cpxx_jjfs is 1.
    return db_.Query(
        "select c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_jm, cpxx_xlbh, cpxl_mc, cdmx_cpbzdj, cdmx_cphydj, "
        "1 in (cpxx_sfsjc, cpxx_jjfs) as price_agreed from c_cdmx "
        "join c_cpxx on cpxx_bh = cdmx_cpbh join c_cpxl on cpxl_bh = cpxx_xlbh where cdmx_cdbh = $1 order by cpxx_bh",
        code);
}

Rows Menus::AllDishes() const
{
    // The list prices take the names of the menu prices so that MenuDish::From can read these
    // rows. The left joins keep categories without dishes; such rows have null in the dish's
    // columns, its id included.
    return db_.Query(
        "select c_cpxx.id, cpdl_bh, cpdl_mc, cpxx_bh, cpxx_mc, cpxx_jm, cpxl_bh, cpxl_bh as cpxx_xlbh, cpxl_mc, "
        "cpxx_bzdj as cdmx_cpbzdj, cpxx_hydj as cdmx_cphydj, "
        "1 in (cpxx_sfsjc, cpxx_jjfs) as price_agreed from c_cpdl "
        "left join c_cpxl on cpxl_ssdlbh = cpdl_bh and cpxl_xtnz = 0 left join c_cpxx on cpxx_xlbh = cpxl_bh "
        "where cpdl_xtnz = 0 order by cpdl_bh, cpxl_bh, cpxx_bh");
}

Rows Menus::Lacking(const QString &code, const QStringList &dishes) const
{
    // Codes that no dish has are skipped silently. The citext comparison ignores upper and lower
    // case.
    return db_.Query("select * from c_cpxx where cpxx_bh = any($2::citext[]) and not exists "
                     "(select from c_cdmx where cdmx_cdbh = $1 and cdmx_cpbh = cpxx_bh) order by cpxx_bh",
                     code, dishes);
}

bool Menus::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cd", name, exceptCode);
}

QString Menus::Save(const Menu &menu, const Menu &before)
{
    Transaction change(db_);
    // Clears the old mark before this menu is written; afterwards it would wipe out the new one as
    // well. Taking the mark away gives it to no other menu.
    if (menu.isDefault && !before.isDefault) change.Execute("update c_cd set cd_mr = 0 where cd_mr <> 0");
    const QString code = SaveSetupRow(change, "c_cd", menu.row, Values(menu), Values(before));
    if (menu.row.IsNew())
        change.Execute("delete from c_tjcp where tjcp_cdbh = $1", code); // of a deleted menu that had this code
    // Uses the code that saving returned, since a new menu may not have had one before.
    WriteDishes(change, code, menu.dishes, before.dishes);
    change.Commit();
    return code;
}

void Menus::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void Menus::Remove(const SeenRow &menu)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_cd", menu);
    // A table type that uses the menu makes this throw before Commit.
    RefuseUsed(change, menu.code);
    change.Execute("delete from c_cdmx where cdmx_cdbh = $1", menu.code);
    change.Commit();
}

// Runs in the caller's transaction and leaves the commit to the caller. The dishes get their list
// prices; those already on the menu keep their prices there.
void PutOnMenu(Transaction &change, const QString &menu, const QStringList &dishes)
{
    const Rows added = change.Query(
        "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) "
        "select $1, cpxx_bh, cpxx_bzdj, cpxx_hydj from c_cpxx where cpxx_bh = any($2::citext[]) order by cpxx_bh "
        "on conflict (cdmx_cdbh, cdmx_cpbh) do nothing returning cdmx_cpbzdj, cdmx_cphydj, "
        "(select cd_mc from c_cd where cd_bh = cdmx_cdbh), (select cpxx_mc from c_cpxx where cpxx_bh = cdmx_cpbh)",
        menu, dishes);
    // With "do nothing", returning yields just the inserted rows, so dishes that were already
    // there aren't logged. There is no old price, hence the empty first value.
    for (const Row &dish : added)
        LogChange(change, "修改菜单价格", "菜单：" + dish.Trimmed("cd_mc") + "，菜品：" + dish.Trimmed("cpxx_mc"),
                  {{"标准价格", std::nullopt, dish.Amount("cdmx_cpbzdj")},
                   {"会员价格", std::nullopt, dish.Amount("cdmx_cphydj")}},
                  setupLogModule);
}
