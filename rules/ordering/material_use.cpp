/*
 * Works out which goods the lines of a bill take from the stock or give back, and writes that to
 * c_bkkdwl. OfNew derives the uses from recipes and OfChanged from rows already saved; both leave
 * the change in more, which Book applies to the stock balances and to quantity and unit cost
 * before Record saves the rows. Uses passed straight to Record must hold their final quantity,
 * since it ignores more.
 */
#include "rules/ordering/material_use.h"

#include "core/insert_rows.h"

QStringList MaterialUse::DishesOn(const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts)
{
    QStringList dishes;
    for (const OrderLine &line : lines) dishes << line.dish;
    for (const SetMenuPart &part : parts) dishes << part.dish;
    return dishes;
}

std::vector<LineUse> MaterialUse::OfNew(const Recipes &recipes, const std::vector<OrderLine> &lines,
                                        const std::vector<SetMenuPart> &parts)
{
    // Portions are gathered by line id, so all parts of a set menu are worked out together. The
    // set menu line itself is skipped, as its parts stand for it.
    std::map<qint64, std::vector<Portion>> made;
    for (const OrderLine &line : lines)
        if (!line.IsReturn() && !line.isSetMenu && !line.dish.isEmpty())
            made[*line.id].push_back({line.dish, line.quantity});
    for (const SetMenuPart &part : parts)
        if (part.quantity > Quantity{}) made[part.savedLine].push_back({part.dish, part.quantity});

    std::vector<LineUse> uses;
    for (const auto &[line, portions] : made) {
        for (const Portion &portion : portions)
            if (const QString &refusal = recipes.Of(portion.dish).refusal; !refusal.isEmpty()) throw Error(refusal);
        // The quantity used so far starts empty and the need goes into more; Book adds the two.
        for (const GoodsUse &goods : recipes.GoodsIn(portions))
            uses.push_back({line, {goods.department, goods.place, {}, goods.unitCost}, goods.quantity});
    }
    return uses;
}

std::vector<LineUse> MaterialUse::OfChanged(const PendingOrder &order) const
{
    struct Portions {
        Quantity before, now, back;
    };
    std::map<qint64, Portions> changed;
    QStringList ids;
    // Lines with nothing remaining when loaded are skipped: that quantity is the divisor below.
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines)
            if (line.id == before.id && before.remaining != Quantity{} &&
                (line.remaining != before.remaining || line.quantity != before.quantity)) {
                changed[*line.id] = {before.remaining, line.remaining,
                                     line.ReturnedQuantity() - before.ReturnedQuantity()};
                ids << QString::number(*line.id);
            }
    if (ids.isEmpty()) return {};

    std::vector<LineUse> uses;
    for (const Row &row :
         change_.Query("select * from c_bkkdwl where bkkdwl_bh = $1 and bkkdwl_mxid = any($2::bigint[]) order by id",
                       order.bill, ids)) {
        const GoodsUse used{row.Text("bkkdwl_dbh"),
                            {row.Text("bkkdwl_ckbh"), row.Text("bkkdwl_wlbh")},
                            row.Quantity("bkkdwl_wlsl"),
                            row.Amount("bkkdwl_wlcbj")};
        const Portions &portions = changed.at(row.Id("bkkdwl_mxid"));
        const auto goodsIn = [&](Quantity quantity) { return used.quantity.InProportion(quantity, portions.before); };
        const Quantity now = goodsIn(portions.now);
        // With 600 used for 3 portions of which 1 is returned, now is 400, more is -200 and back
        // is 600 - 400 = 200. If a weight only grows from 2 to 2.5, back is 0.
        uses.push_back({row.Id("bkkdwl_mxid"), used, now - used.quantity, goodsIn(portions.now + portions.back) - now});
    }
    return uses;
}

void MaterialUse::Book(const QString &bill, std::vector<LineUse> uses)
{
    StockBalances::Places places;
    for (const LineUse &use : uses)
        places[use.goods.place] = use.goods.unitCost; // the stock keeper may just have deleted its row
    StockBalances stock(change_, places);
    for (auto &[line, goods, more, back] : uses) {
        // Goods come back at the unit cost stored with the line, which therefore stays as it is.
        if (more < Quantity{}) {
            stock.Receive(goods.place, -more, goods.unitCost.Times(-more));
        } else {
            const Money cost = stock.Issue(goods.place, more).cost;
            const Quantity all = goods.quantity + more;
            // The average of old and new goods: 2 at 10.00 and 1 more at 13.00 give (13 + 20) / 3
            // = 11.00. The test for zero keeps the divisor valid.
            goods.unitCost = all == Quantity{}
                                 ? cost
                                 : cost.Times(more).WithProductDividedBy(goods.quantity, goods.unitCost, all);
        }
        goods.quantity += more;
    }
    stock.Save();
    Record(bill, uses);
}

void MaterialUse::Record(const QString &bill, const std::vector<LineUse> &uses)
{
    QJsonArray rows;
    QStringList goods;
    for (const LineUse &use : uses) {
        goods << use.goods.place.goods;
        rows << QJsonObject{{"bkkdwl_mxid", use.line},
                            {"bkkdwl_dbh", use.goods.department},
                            {"bkkdwl_ckbh", use.goods.place.warehouse},
                            {"bkkdwl_wlbh", use.goods.place.goods},
                            {"bkkdwl_wlsl", Json(use.goods.quantity)},
                            {"bkkdwl_wlcbj", Json(use.goods.unitCost)},
                            {"bkkdwl_tlsl", Json(use.back)}};
    }
    if (rows.isEmpty()) return;
    // On conflict, quantity and cost are replaced but the returned quantity is added up, so back
    // must hold only what this change returns. PostgreSQL refuses the statement if two of its rows
    // share line, department, warehouse and goods.
    change_.ExecuteLater(
        "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, "
        "bkkdwl_wlsl, bkkdwl_wlcbj, bkkdwl_tlsl) "
        "select $1::citext, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, spxx_bh, spxx_mc, spxx_dw, bkkdwl_wlsl, "
        "bkkdwl_wlcbj, bkkdwl_tlsl from json_populate_recordset(null::c_bkkdwl, $2) "
        "join s_spxx on spxx_bh = bkkdwl_wlbh where spxx_bh = any($3::citext[]) "
        "on conflict (bkkdwl_bh, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh) do update "
        "set bkkdwl_wlsl = excluded.bkkdwl_wlsl, bkkdwl_wlcbj = excluded.bkkdwl_wlcbj, "
        "bkkdwl_tlsl = c_bkkdwl.bkkdwl_tlsl + excluded.bkkdwl_tlsl",
        bill, rows, goods);
    // Must follow the upsert, which may bring a quantity down to 0; a row that still records a
    // return stays.
    change_.ExecuteLater("delete from c_bkkdwl where bkkdwl_bh = $1 and bkkdwl_wlsl = 0 and bkkdwl_tlsl = 0", bill);
}
