/*
 * Reads and writes table types in c_ctlx together with their automatic dishes in c_zdjd. Save
 * stores the type's row first, because that yields the code under which the dishes are then
 * written and, on request, put on the type's menu. Save and Remove each do all their work in one
 * Transaction and commit at the end. Both take what the caller had seen before, so that changes
 * from other stations can be taken into account.
 */
#include "rules/tables/table_types.h"

#include "core/insert_rows.h"
#include "core/own_changes.h"
#include "rules/catalogue/menus.h"
#include "rules/setup_row.h"

namespace {

// The inner join leaves out entries whose dish is gone from c_cpxx. Both tables have an id, hence
// the alias "dish" that AutomaticItem::From reads.
const QString itemsOfType =
    "select c_zdjd.*, c_cpxx.id as dish, cpxx_mc, cpxx_dw from c_zdjd join c_cpxx on cpxx_bh = zdjd_cpbh "
    "where zdjd_ctlxbh = $1 order by c_zdjd.id";

// Replaces the type's dishes as a whole: merge with the stored ones, delete, insert again.
void WriteItems(Transaction &change, const QString &code, const TableType &type, const TableType &before)
{
    // A save that changed neither the dishes nor the way they count leaves the stored ones alone,
    // whatever they have become meanwhile.
    if (type.items == before.items && type.automaticItems == before.automaticItems) return;
    std::vector<AutomaticItem> items;
    // With None the list stays empty, so the delete below clears the type's dishes.
    if (type.automaticItems != AutomaticItems::None) {
        for (const Row &row : change.Query(itemsOfType, code)) items.push_back(AutomaticItem::From(row));
        items = WithOwnChanges(items, before.items, type.items,
                               [](const AutomaticItem &item) { return item.dish.code; });
    }
    std::vector<SeenRow> dishes;
    QJsonArray rows;
    for (const AutomaticItem &item : items) {
        dishes.push_back(item.dish);
        rows << QJsonObject{{"zdjd_ctlxbh", code}, {"zdjd_cpbh", item.dish.code}, {"zdjd_cpsl", Json(item.quantity)}};
    }
    // Covers the merged list, so dishes that another station added are included.
    HoldSeen(change, "c_cpxx", dishes, "菜品");
    change.Execute("delete from c_zdjd where zdjd_ctlxbh = $1", code);
    InsertRows(change, "c_zdjd", rows);
    if (!items.empty()) // another station may have switched them off meanwhile
        change.Execute("update c_ctlx set ctlx_zdjdlx = $2 where ctlx_bh = $1 and ctlx_zdjdlx = 0", code,
                       int(type.automaticItems));
}

// Save calls this for the new and the old state, so both lists name the same columns. ctlx_xtnz is
// missing on purpose of the lists: isBuiltIn is read but not written here.
ColumnValues Values(const TableType &type)
{
    return {
        {"ctlx_mc", type.name},
        {"ctlx_cdbh", type.menu, "c_cd", "菜单"},
        {"ctlx_zdxfje", type.minimumCharge},
        {"ctlx_zdxflx", type.minimumKind, ColumnValue::WithPrevious},
        {"ctlx_fwfabh", type.serviceFeePlan, "c_fwffa", "服务费方案"},
        {"ctlx_yhfabh", type.discountPlan, "c_yhfa", "优惠方案"},
        {"ctlx_zdjdlx", int(type.automaticItems)},
    };
}

} // namespace

TableType TableType::From(const Row &row)
{
    return {
        .row = SeenRow::From(row, "ctlx_bh"),
        .name = row.Text("ctlx_mc"),
        .menu = {row.Text("ctlx_cdbh")},
        .minimumCharge = row.Amount("ctlx_zdxfje"),
        .minimumKind = row.Int("ctlx_zdxflx"),
        .serviceFeePlan = {row.Text("ctlx_fwfabh")},
        .discountPlan = {row.Text("ctlx_yhfabh")},
        .automaticItems = AutomaticItems(row.Int("ctlx_zdjdlx")),
        .isBuiltIn = row.Flag("ctlx_xtnz"),
    };
}

AutomaticItem AutomaticItem::From(const Row &row)
{
    return {{row.Text("zdjd_cpbh"), row.Id("dish")}, row.Quantity("zdjd_cpsl")};
}

// Any value other than 0 counts as for each guest.
QString MinimumBasis(const Row &type) { return type.Int("ctlx_zdxflx") == 0 ? "每桌" : "每人"; }

Rows TableTypes::List() const
{
    return db_.Query("select c_ctlx.*, cd_mc, fwffa_mc, yhfa_mc from c_ctlx left join c_cd on cd_bh = ctlx_cdbh"
                     " left join c_fwffa on fwffa_bh = ctlx_fwfabh left join c_yhfa on yhfa_bh = ctlx_yhfabh"
                     " where ctlx_mkbh = 0 order by ctlx_bh");
}

Rows TableTypes::ForTables() const
{
    return db_.Query("select id, ctlx_bh, ctlx_mc from c_ctlx where ctlx_mkbh = 0 and ctlx_xtnz = 0 order by ctlx_bh");
}

Rows TableTypes::Items(const QString &code) const { return db_.Query(itemsOfType, code); }

bool TableTypes::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_ctlx", name, exceptCode);
}

QString TableTypes::Save(const TableType &type, const TableType &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_ctlx", type.row, Values(type), Values(before));
    WriteItems(change, code, type, before);
    // Takes the caller's own list, not the merged one, and belongs to the same transaction as the
    // rest.
    if (type.putsItemsOnMenu) {
        QStringList dishes;
        for (const AutomaticItem &item : type.items) dishes << item.dish.code;
        PutOnMenu(change, type.menu.code, dishes);
    }
    change.Commit();
    return code;
}

void TableTypes::Remove(const SeenRow &type)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_ctlx", type);
    // The type's row is already deleted here, but the throw leaves before Commit, so the deletion
    // is not committed.
    if (!change.Query("select 1 from c_ctxx where ctxx_ctlxbh = $1 limit 1", type.code).empty())
        throw Error("已经存在该类型的餐台，不允许删除该餐台类型信息！");
    change.Execute("delete from c_zdjd where zdjd_ctlxbh = $1", type.code);
    change.Commit();
}
