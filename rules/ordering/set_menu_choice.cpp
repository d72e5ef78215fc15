/*
 * Lets the operator edit the parts of a set menu before it goes on the order. chosen_ holds the
 * choice, and parts_ is the same choice with catalogue data, read anew by ReadParts after each
 * change. The column `nr` ties them together: it is the index in chosen_ plus 1. Accept leads to
 * Sell, which checks the choice and, in its Reserve step, also reserves it and adds the line with
 * its parts.
 */
#include "rules/ordering/set_menu_choice.h"

#include "core/insert_rows.h"
#include "rules/ordering/checked_reservation.h"

#include <algorithm>

SetMenuChoice::SetMenuChoice(tdm &dm, PendingOrder &order, const QString &setMenu, const Sale &sale)
    : dm_(dm), order_(order), setMenu_(setMenu), sale_(sale)
{
    name_ = dm.db.Value("select btrim(cpxx_mc) from c_cpxx where cpxx_bh = $1", setMenu);
    for (const Row &row : dm.db.Query("select cpxx_bh, cpcf_cfsl from c_cpcf join c_cpxx on cpxx_bh = cpcf_cfbh "
                                      "where cpcf_cpbh = $1 and cpcf_cflx = 1 order by c_cpcf.id",
                                      setMenu))
        chosen_.push_back({row.Text("cpxx_bh"), row.Quantity("cpcf_cfsl")});
    ReadParts();
    // Taken before anything can be changed; Sell compares with it later.
    standardCost_ = CostOfParts();
}

void SetMenuChoice::ReadParts()
{
    QJsonArray chosen;
    for (const Portion &part : chosen_)
        chosen << QJsonObject{{"nr", chosen.size() + 1}, {"dish", part.dish}, {"cpsl", Json(part.quantity)}};
    // `nr` travels with the JSON instead of being counted in the result, so a dish that is missing
    // from c_cpxx doesn't shift the numbers of the others. gqsl is null for dishes without a
    // limit, and a rest below 0 shows as 0.
    parts_ = dm_.db.Query("select nr, cpxx_bh, cpxx_mc, cpxx_dw, cpsl, 0 as cpdj, cpxx_cbj, "
                          "case when cpxx_sfgq = 1 then trim_scale(greatest(cpxx_gqsl, 0))::text end as gqsl "
                          "from json_to_recordset($1) chosen (nr integer, dish citext, cpsl numeric) "
                          "join c_cpxx on cpxx_bh = dish order by nr",
                          chosen);
}

Money SetMenuChoice::CostOfParts() const
{
    Money cost;
    for (const Row &part : parts_) cost += part.Amount("cpxx_cbj");
    return cost;
}

void SetMenuChoice::Remove(const Row &part)
{
    if (!dm_.prompts.Confirm("确定要删除菜品[" + part.Trimmed("cpxx_mc") + "]吗？")) return;
    // Part number 3 is at index 2. ReadParts numbers anew, so rows taken from Parts() earlier no
    // longer fit.
    chosen_.erase(chosen_.begin() + part.Int("nr") - 1);
    changed_ = true;
    ReadParts();
}

void SetMenuChoice::Swap(const Row &part, const QString &dish)
{
    // The part to be replaced is compared too, so swapping a dish for itself is refused.
    for (const Row &other : parts_)
        if (SameCode(other.Text("cpxx_bh"), dish))
            throw Error("菜品[" + other.Trimmed("cpxx_mc") + "]在当前套餐中已经存在！");
    // The new dish comes with one portion, however many the old one had.
    chosen_[part.Int("nr") - 1] = {dish, Quantity::Whole(1)};
    changed_ = true;
    ReadParts();
}

bool SetMenuChoice::Accept()
{
    // A changed choice is checked before the question, and again when reserving, since others may
    // sell while the question is open.
    if (changed_) {
        Sell(OnlyLook);
        if (!dm_.prompts.Confirm("当前套餐内容已经做过修改。确定添加本套餐吗？")) return false;
    }
    Sell(Reserve);
    return accepted_ = true;
}

// Looks at the set menu and its parts; to reserve them and put them on the order is one step, so that nobody takes them
// in between.
void SetMenuChoice::Sell(Step step)
{
    // `made` has one entry for each part, in the order of chosen_, while `portions` adds up by
    // dish: 2 set menus with 1.5 of a part need 3 of it.
    Quantities portions{{setMenu_, sale_.quantity}};
    std::vector<Portion> made;
    QStringList dishes(setMenu_);
    for (const Portion &part : chosen_) {
        made.push_back({part.dish, part.quantity.Times(sale_.quantity)});
        portions[part.dish] += made.back().quantity;
        dishes << part.dish;
    }

    std::vector<Row> rows;
    const auto check = [&](const Availability &available, DishSupply &supply) {
        QString refusal = available.Refusal({setMenu_, sale_.quantity}, sale_.price);
        supply.SellAt(sale_.price, sale_.quantity);
        for (auto part = made.begin(); part != made.end() && refusal.isEmpty(); ++part) {
            refusal = available.Refusal(*part);
            supply.Take(*part);
        }
        // The order matters below: rows[0] is the set menu and rows[i + 1] the part in made[i].
        for (const QString &dish : std::as_const(dishes)) rows.push_back(supply.Dish(dish));
        // Stock of goods is looked at when no dish was refused before; the first refusal is the
        // one that counts.
        return refusal.isEmpty() ? available.RecipeStock(made) : refusal;
    };
    // Just looking runs the same check, but with no portions to hold.
    ReserveChecked(dm_, order_, Recipes(dm_.db, dm_.login, dishes), step == Reserve ? portions : Quantities(), check);
    if (step == OnlyLook) return;

    // The reference into the order's lines stays good because only parts are added after it.
    OrderLine &line = order_.AppendNew(OrderLine::Of(rows[0], sale_.quantity, sale_.price), dm_.login);
    // With the usual parts the line keeps the cost that OrderLine::Of gave it.
    if (CostOfParts() != standardCost_) line.cost = CostOfParts();
    for (size_t i = 0; i < made.size(); ++i) {
        order_.parts.push_back(SetMenuPart::Of(line, rows[i + 1], made[i].quantity));
        order_.parts.back().remaining = {}; // counts only on lines that the system adds
    }
}
