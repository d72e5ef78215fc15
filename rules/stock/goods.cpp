/*
 * Keeps the goods in s_spxx together with the dish through which an item is sold; spxx_xsbh holds
 * that dish's code. Add and Change write the goods row first and then the dish, in one transaction
 * that is committed last, so that neither is stored without the other. WriteDish does the dish's
 * part for both, and CatalogueRules decides whether a missing dish is made and whether a new one
 * is put on the menu.
 */
#include "rules/stock/goods.h"

#include "core/document_numbers.h"
#include "core/pinyin.h"
#include "core/quantities.h"
#include "rules/catalogue/dish_storage.h"
#include "rules/setup_row.h"
#include "rules/stock/stock_balances.h"

namespace {

// Takes any Sql, so that it serves both the early question of MustBeUnused and the final check
// inside Remove's transaction.
void RefuseUsed(Sql &sql, const QString &code, const CatalogueRules &rules)
{
    if (!sql.Query("select 1 from c_cpcf where cpcf_cflx = 0 and cpcf_cfbh = $1 limit 1", code).empty())
        throw Error("已经存在以该物料为成份的菜品信息！不允许删除！");
    // The stock row counts as use only under stockRowsAreUse; otherwise goods can be deleted
    // although they have one.
    const auto uses = sql.Query(
        "select 1 from c_bkkdwl where bkkdwl_wlbh = $1 union all select 1 from s_djmx where djmx_spbh = $1 "
        "union all select 1 from s_kc where $2 and kc_spbh = $1 limit 1",
        code, rules.stockRowsAreUse);
    if (!uses.empty()) throw Error("该物料已经发生过业务！不允许删除！");
}

void Link(Transaction &change, const QString &goods, const QString &dish)
{
    change.Execute("update s_spxx set spxx_xsbh = $2 where spxx_bh = $1", goods, dish);
}

// The dish through which a goods item is sold follows what was changed; without an old one it is made.
void WriteDish(Transaction &change, const QString &goods, const GoodsItem &item, const GoodsItem &before,
               const std::optional<Dish> &old, const CatalogueRules &rules)
{
    // Goods that are no longer sold directly leave their dish as it is.
    if (!item.soldAs) return;
    // A new dish consists of one unit of the goods item, so that selling one uses up one.
    Dish dish = old.value_or(
        Dish{.code = item.soldAs->code, .components = {{DishComponent::Goods, goods, Quantity::Whole(1)}}});
    const SoldAs was = before.soldAs.value_or(SoldAs());
    // Copies a value when the dish is new or the user changed it from what was shown. If the cost
    // goes from 5 to 6 and the name stays, the dish gets the new cost and keeps a name of its own.
    const auto follow = [&](auto &value, const auto &now, const auto &shown) {
        if (!old || now != shown) value = now;
    };
    follow(dish.name, item.name, before.name);
    follow(dish.category, item.soldAs->category, was.category);
    follow(dish.unit, item.unit, before.unit);
    follow(dish.cost, item.cost, before.cost);
    follow(dish.standardPrice, item.soldAs->standardPrice, was.standardPrice);
    follow(dish.memberPrice, item.soldAs->memberPrice, was.memberPrice);
    // Set each time, whether or not it was changed: goods sold as they are have a fixed price.
    dish.pricing = Dish::FixedPrice;
    dish.menusFollow = item.soldAs->menusFollow;
    // AddDish returns the code, which may just have been drawn, so the link can't be written
    // before it.
    if (old) ChangeDish(change, dish, *old);
    else
        Link(change, goods,
             AddDish(change, dish, ShortNumber::None, rules.listsNewDish ? OnMenu::Default : OnMenu::None));
}

// A deleted goods item may have had the code that was drawn: what still hangs on it isn't meant for the new one.
void ForgetOld(Transaction &change, const QString &code)
{
    // Runs before the new dish is written. Of s_kcpd just the rows with kcpd_zt 0 go; the others
    // stay.
    change.Execute("delete from c_dwzh where dwzh_spbh = $1", code);
    change.Execute("delete from s_jhcgdmx where jhcgdmx_spbh = $1", code);
    change.Execute("delete from s_kcpd where kcpd_zt = 0 and kcpd_spbh = $1", code);
    StockBalances::ForgetGoods(change, code);
}

ColumnValues Values(const GoodsItem &item)
{
    // Change passes these for the old and the new item, and the differences are written. The
    // mnemonic is made from the name and so follows a new one. The dish's code is absent because
    // Link writes it.
    return {
        {"spxx_mc", item.name},
        {"spxx_txm", item.barcode},
        {"spxx_jm", MakeMnemonicCode(item.name)},
        {"spxx_lxbh", item.type, "s_splx", "物料类型"},
        {"spxx_dw", item.unit},
        {"spxx_dj", item.cost},
        {"spxx_kcxx", item.alarmBelow},
        {"spxx_bzq", item.daysItKeeps},
        {"spxx_zjxs", item.soldAs.has_value()},
        {"spxx_fkcck", item.neverBelowStock},
        {"spxx_jy", item.isStopped},
        {"spxx_bz", item.remark},
    };
}

} // namespace

GoodsItem GoodsItem::From(const Row &row)
{
    // The flag spxx_zjxs decides whether the item is sold directly; a dish code that is still
    // there without it is ignored.
    return {
        .code = row.Text("spxx_bh"),
        .name = row.Text("spxx_mc"),
        .barcode = row.Text("spxx_txm"),
        .type = {row.Text("spxx_lxbh")},
        .unit = row.Text("spxx_dw"),
        .cost = row.Amount("spxx_dj"),
        .alarmBelow = row.Quantity("spxx_kcxx"),
        .daysItKeeps = row.Quantity("spxx_bzq"),
        .neverBelowStock = row.Flag("spxx_fkcck"),
        .isStopped = row.Flag("spxx_jy"),
        .remark = row.Text("spxx_bz"),
        .soldAs = row.Flag("spxx_zjxs") ? std::optional(SoldAs{row.Text("spxx_xsbh")}) : std::nullopt,
        .id = row.Id(),
    };
}

Rows Goods::List() const
{
    return db_.Query("select s_spxx.*, splx_mc from s_spxx left join s_splx on splx_bh = spxx_lxbh order by spxx_bh");
}

QString Goods::ProposedCode() const { return DocumentNumbers(db_).MakeDocNo("s_spxx", "spxx_bh"); }

bool Goods::IsCodeTaken(const QString &code) const
{
    return !db_.Query("select 1 from s_spxx where spxx_bh = $1", code).empty();
}

bool Goods::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "s_spxx", name, exceptCode);
}

QString Goods::CountedAnew(const GoodsItem &item, const QString &unitBefore) const
{
    QStringList changes;
    // The sum over no rows is null and over used-up stock 0; having drops both. Of the recipes,
    // the first stands for all, so there are at most two parts.
    for (
        const Row &row : db_.Query(
            "select '的库存' as place, sum(kc_sl) as quantity from s_kc where kc_spbh = $1 having sum(kc_sl) <> 0 "
            "union all (select '菜品[' || cpxx_mc || ']的用量', cpcf_cfsl from c_cpcf join c_cpxx on cpxx_bh = cpcf_cpbh "
            "where cpcf_cflx = 0 and cpcf_cfbh = $1 order by c_cpcf.id limit 1)",
            item.code)) {
        // The number isn't converted: the same figure stands before both units, which is what the
        // user has to judge.
        const QString quantity = row.Quantity("quantity").Shortest();
        changes << row.Text("place") + quantity + unitBefore + "将变为" + quantity + item.unit;
    }
    return changes.isEmpty() ? QString() : "[" + item.name + "]" + changes.join("，") + "。";
}

std::optional<SoldAs> Goods::Dish(const QString &code) const
{
    const auto dish = db_.First("select * from c_cpxx where cpxx_bh = $1", code);
    if (!dish) return {};
    return SoldAs{
        dish->Text("cpxx_bh"), {dish->Text("cpxx_xlbh")}, dish->Amount("cpxx_bzdj"), dish->Amount("cpxx_hydj")};
}

QString Goods::Add(const GoodsItem &item)
{
    Transaction change(db_);
    // From here on the returned code counts, as the item's own may be empty.
    const QString code = SaveSetupRow(change, "s_spxx", SeenRow{item.code}, Values(item), {});
    // A typed code keeps what hangs on it; just a drawn one starts afresh.
    if (item.code.isEmpty()) ForgetOld(change, code);
    WriteDish(change, code, item, {}, {}, rules_);
    change.Commit();
    return code;
}

QString Goods::Change(const GoodsItem &item, const GoodsItem &before)
{
    Transaction change(db_);
    SaveSetupRow(change, "s_spxx", SeenRow{item.code, item.id}, Values(item), Values(before));
    if (item.soldAs) {
        const auto dish = LoadDish(change, item.soldAs->code);
        // Read from the database, not taken from the form. If the goods are linked to 0101 and the
        // item names 0205, which exists, the change is refused, or it would overwrite the dish of
        // something else.
        const QString linked = change.Value("select spxx_xsbh from s_spxx where spxx_bh = $1", item.code);
        // Its dish may have been deleted meanwhile, and a new one have drawn the code.
        if (dish && !SameCode(linked, dish->code)) throw Error("编号[" + dish->code + "]已经存在。请检查确认！");
        // An existing dish follows the change. A missing one is made if the rules say so;
        // otherwise the goods merely remember the code.
        if (dish || rules_.makesMissingDish) WriteDish(change, item.code, item, before, dish, rules_);
        else Link(change, item.code, item.soldAs->code);
    }
    change.Commit();
    return item.code;
}

// Holds nothing, so the answer may be outdated by the time of the deletion; Remove asks again.
void Goods::MustBeUnused(const QString &code) const { RefuseUsed(db_, code, rules_); }

void Goods::Remove(const SeenRow &item)
{
    Transaction change(db_);
    RemoveSetupRow(change, "s_spxx", item); // waits for a document that is being saved
    // Checked after the row is removed, so that lines of a document that was just being saved are
    // seen. The other way round, one could be stored between check and deletion. When this throws,
    // the removal isn't committed.
    RefuseUsed(change, item.code, rules_);
    change.Commit();
}
