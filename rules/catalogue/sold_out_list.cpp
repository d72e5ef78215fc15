/*
 * Keeps the count of portions in the dish's own row, as a flag and a number. The screens set and
 * clear both, and sales lower the number inside the caller's transaction.
 */
#include "rules/catalogue/sold_out_list.h"

#include "core/insert_rows.h"
#include "rules/catalogue/dish_categories.h"

namespace {

// The stored count can fall below 0, but is shown as 0. The text ends in "where", so each query
// must add its condition.
const QString dishes = "select c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_dw, cpxx_jm, cpxx_txm, cpxx_xlbh, "
                       "greatest(cpxx_gqsl, 0) as cpxx_gqsl, cpxl_mc from c_cpxx"
                       " left join c_cpxl on cpxl_bh = cpxx_xlbh where ";

} // namespace

Rows SoldOutList::List() const { return db_.Query(dishes + "cpxx_sfgq <> 0 order by cpxx_bh"); }

Rows SoldOutList::OnSale() const { return db_.Query(dishes + "cpxx_sfgq = 0 and cpxx_sflsgq = 0 order by cpxx_bh"); }

Rows SoldOutList::Categories() const { return SmallDishCategories(db_); }

void SoldOutList::Put(const SeenRow &dish, Quantity portions)
{
    // The number replaces an earlier count and isn't added to it. No row changed means that the id
    // is gone.
    if (db_.Change("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = $2 where id = $1", dish.id, portions) == 0)
        throw Error("该菜品已被其他操作员删除！");
}

void SoldOutList::TakeOff(const std::vector<SeenRow> &dishes)
{
    QStringList ids;
    for (const SeenRow &dish : dishes) ids << QString::number(dish.id);
    db_.Change("update c_cpxx set cpxx_sfgq = 0, cpxx_gqsl = 0 where id = any($1::bigint[])", ids);
}

// With 5 portions left, selling 3 leaves 2 and selling 4 more leaves -2, so an oversale isn't
// refused here. If 3 come back, their quantity is -3 and the count rises to 1.
void SoldOutList::Lower(Transaction &change, const Quantities &sold)
{
    QJsonArray dishes;
    QStringList codes;
    for (const auto &[dish, quantity] : sold) {
        dishes << QJsonObject{{"dish", dish}, {"quantity", Json(quantity)}};
        codes << dish;
    }
    // Without dishes there is nothing to count, so no statement is issued.
    if (dishes.isEmpty()) return;
    // The rows are locked by code first, so that two orders never wait for each other.
    change.ExecuteLater(
        "with counted as (select c_cpxx.id, sold.quantity from json_to_recordset($1) sold (dish citext, "
        "quantity numeric) join c_cpxx on cpxx_bh = sold.dish where cpxx_bh = any($2::citext[]) and cpxx_sfgq = 1 "
        "order by cpxx_bh for no key update of c_cpxx) "
        "update c_cpxx set cpxx_gqsl = cpxx_gqsl - counted.quantity from counted where c_cpxx.id = counted.id",
        dishes, codes);
}
