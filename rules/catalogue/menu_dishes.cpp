/*
 * Serves the dish lists of a front desk from memory. The whole menu and the specials of the
 * present period are each read on first use; searches then filter these lists and copy out the
 * matching rows. Counts can be refreshed in place, while a change of period needs Renew, which
 * drops both lists. Dishes are compared in capitals, so typed text is brought into the same form
 * first.
 */
#include "rules/catalogue/menu_dishes.h"

#include "core/made_row.h"
#include "rules/catalogue/special_prices.h"
#include "rules/front_profile.h"

#include <algorithm>

namespace {

// What orders that aren't saved yet hold is taken already.
const QString counts =
    "cpxx_sflsgq, case when cpxx_sflsgq <> 0 then '临时沽清' when cpxx_sfgq <> 0 then "
    "trim_scale(greatest(cpxx_gqsl - coalesce((select sum(cpsl) from c_tempa where cpbh = cpxx_bh and cpsl > 0), 0), "
    "0))::text end as gqsl";

// Must stay below counts: constants of one file are initialised in their order. For a dish with 10
// left and 2.5 in unsaved orders, gqsl is 7.5; with more ordered than left it is 0, and without a
// count it is null.
const QString columns =
    "c_cpxx.id as cpxx_id, cpxx_bh, cpxx_mc, cpxx_jm, cpxx_txm, cpxx_bz, cpxx_dw, cpxx_dlbh, cpxx_xlbh, cpxx_sftcxm, " +
    counts;

} // namespace

MenuDishes::Dish MenuDishes::Read(const Row &row)
{
    const auto capitals = [&](const char *column) { return row.Trimmed(column).toUpper(); };
    Dish dish{.row = row,
              .code = capitals("cpxx_bh"),
              .barcode = capitals("cpxx_txm"),
              .mnemonic = capitals("cpxx_jm"),
              .bigCategory = row.Text("cpxx_dlbh"),
              .smallCategory = row.Text("cpxx_xlbh"),
              .isSetMenu = row.Flag("cpxx_sftcxm")};
    // The line breaks keep a match from running across two fields: a mnemonic AB beside a barcode
    // 12 isn't found by B1.
    dish.text = QStringList{capitals("cpxx_mc"), dish.mnemonic, dish.barcode, dish.code, capitals("cpxx_bz")}.join(
        '\n');
    return dish;
}

const MenuDishes::Dishes &MenuDishes::WholeMenu()
{
    if (!wholeMenu_) {
        wholeMenu_.emplace();
        // The zero per_day and per_table give these rows the same columns as those of Specials,
        // whose rows may take their place. Here id is that of the menu entry, there that of the
        // special.
        for (const Row &row : dm_.db.Query(
                 QString("select c_cdmx.id, %1, cdmx_cpbzdj as price, 0 as per_day, 0 as per_table from c_cdmx "
                         "join c_cpxx on cpxx_bh = cdmx_cpbh and cpxx_sfjy = 0 "
                         "where cdmx_cdbh = $1 order by cpxx_bh")
                     .arg(columns),
                 menu_))
            wholeMenu_->push_back(Read(row));
        // Has to come after the loop, as it replaces dishes in the filled list.
        if (ThisFront().specialsEverywhere) TakeSpecialPrices();
    }
    return *wholeMenu_;
}

// Of several entries for one dish the first holds.
void MenuDishes::TakeSpecialPrices()
{
    // Specials are sorted by code and then id, so the entry with the lowest id is found first. A
    // dish at 30 with a special at 20 ends up with price 20 and full_price 30.
    const Dishes &specials = Specials();
    for (Dish &dish : *wholeMenu_)
        if (const auto special = std::ranges::find(specials, dish.code, &Dish::code); special != specials.end()) {
            // Taken before the assignment below, which overwrites the whole dish, its id and price
            // included.
            const Money price = dish.row.Amount("price");
            dish = *special;
            dish.row = ChangedRow(dish.row, {{"full_price", price}});
        }
}

// An entry counts for the period in the login state or, with '*', for any period, if its tjcp_xq
// also applies to today_. Several entries for one dish can remain in this list.
const MenuDishes::Dishes &MenuDishes::Specials()
{
    if (!specials_) {
        specials_.emplace();
        for (
            const Row &row : dm_.db.Query(
                QString(
                    "select c_tjcp.id, %1, tjcp_bzdj as price, tjcp_txgsl as per_day, tjcp_zxgsl as per_table, tjcp_xq "
                    "from c_tjcp join c_cpxx on cpxx_bh = tjcp_cpbh and cpxx_sfjy = 0 "
                    "where tjcp_cdbh = $1 and tjcp_sdbh in ('*', $2) order by cpxx_bh, c_tjcp.id")
                    .arg(columns),
                menu_, dm_.login.DiningSlotCode))
            if (SpecialPrices::AppliesOn(row.Text("tjcp_xq"), today_)) specials_->push_back(Read(row));
    }
    return *specials_;
}

// An empty field of the filter lets every dish pass. The text must already be in capitals, as Find
// makes it.
bool MenuDishes::Matches(const Dish &dish, const DishFilter &filter)
{
    return (filter.text.isEmpty() || dish.text.contains(filter.text)) &&
           (filter.bigCategory.isEmpty() || SameCode(dish.bigCategory, filter.bigCategory)) &&
           (filter.smallCategory.isEmpty() || SameCode(dish.smallCategory, filter.smallCategory));
}

void MenuDishes::KeepMostOrdered(std::vector<const Dish *> &dishes) const
{
    // Dishes without a count in the ranking drop out. The stable sort keeps equal counts in the
    // order of code: A with 5, B with 9 and C with 5 become B, A, C.
    const auto &counts = ranking_.Counts();
    std::vector<std::pair<int, const Dish *>> ordered;
    for (const Dish *dish : dishes)
        if (const auto count = counts.find(dish->code); count != counts.end()) ordered.push_back({count->second, dish});
    // They stand by code.
    std::stable_sort(ordered.begin(), ordered.end(), [](const auto &a, const auto &b) { return a.first > b.first; });
    constexpr size_t mostListed = 20;
    if (ordered.size() > mostListed) ordered.resize(mostListed);
    dishes.clear();
    for (const auto &[count, dish] : ordered) dishes.push_back(dish);
}

// Codes are unique; a barcode or mnemonic names a dish only when no other one has it.
int MenuDishes::Named(const std::vector<const Dish *> &dishes, const QString &text)
{
    // Tries one field after the other and gives the position in the list passed in. If two dishes
    // share the typed mnemonic and no code or barcode equals it, the result is 0.
    for (const auto field : {&Dish::code, &Dish::barcode, &Dish::mnemonic}) {
        const auto isIt = [&](const Dish *dish) { return dish->*field == text; };
        const auto found = std::find_if(dishes.begin(), dishes.end(), isIt);
        if (found != dishes.end() && std::find_if(found + 1, dishes.end(), isIt) == dishes.end())
            return int(found - dishes.begin());
    }
    // Also the answer for an empty list, so the position means something only when there are rows.
    return 0;
}

FoundDishes MenuDishes::Find(DishView view, const DishFilter &typed)
{
    DishFilter filter = typed;
    filter.text = typed.text.trimmed().toUpper();
    // These point into the stored lists, which stay untouched until the rows are copied out below.
    std::vector<const Dish *> dishes;
    for (const Dish &dish : view == DishView::Specials ? Specials() : WholeMenu())
        if ((view != DishView::SetMenus || dish.isSetMenu) && Matches(dish, filter)) dishes.push_back(&dish);

    // Comes before Named, whose result is a position in the list as it is finally shown.
    if (view == DishView::MostOrdered) KeepMostOrdered(dishes);
    FoundDishes found{.current = filter.text.isEmpty() ? 0 : Named(dishes, filter.text)};
    found.rows.reserve(dishes.size());
    for (const Dish *dish : dishes) found.rows.push_back(dish->row);
    return found;
}

bool MenuDishes::ReadCounts()
{
    const auto isCounted = [](const Dish &dish) { return !dish.row.IsNull("gqsl"); };
    // No statement is run while the menu is unread or none of its dishes has a count.
    if (!wholeMenu_ || std::ranges::none_of(*wholeMenu_, isCounted)) return false;
    std::map<QString, Row, CodeOrder> counted;
    for (const Row &row :
         dm_.db.Query("select cpxx_bh, " + counts + " from c_cpxx where cpxx_sfgq <> 0 or cpxx_sflsgq <> 0"))
        counted.emplace(row.Trimmed("cpxx_bh"), row);

    bool changed = false;
    // Both lists hold their own copies of a dish's row, so each is updated; one that hasn't been
    // read is passed over.
    for (std::optional<Dishes> *dishes : {&wholeMenu_, &specials_}) {
        if (!*dishes) continue;
        for (Dish &dish : **dishes) {
            const auto row = counted.find(dish.code);
            // A dish missing from the result has lost its count: its gqsl becomes null and the
            // mark for being sold out is cleared.
            const QString now = row == counted.end() ? QString() : row->second.Text("gqsl");
            if (now == dish.row.Text("gqsl")) continue;
            dish.row = ChangedRow(dish.row, {{"gqsl", now.isEmpty() ? SqlValue(std::nullopt) : SqlValue(now)},
                                             {"cpxx_sflsgq", row != counted.end() && row->second.Flag("cpxx_sflsgq")}});
            changed = true;
        }
    }
    return changed;
}

// Takes the period from the login state, so GetDiningSlot has to have put the new one there
// before. The lists are read again when next asked for.
void MenuDishes::Renew()
{
    wholeMenu_.reset();
    specials_.reset();
    period_ = dm_.login.DiningSlotStart;
    today_ = Today();
}

Row MenuDishes::Listed(DishView view, const Row &dish)
{
    // Set menus and most ordered dishes are looked up in the whole menu, from which they were
    // chosen.
    const Dishes &listed = view == DishView::Specials ? Specials() : WholeMenu();
    // Compares the dish's own id, because the row's id belongs to a menu entry or a special and
    // may differ after Renew.
    const auto found = std::ranges::find(listed, dish.Id("cpxx_id"),
                                         [](const Dish &one) { return one.row.Id("cpxx_id"); });
    if (found == listed.end()) throw Error("就餐时段已经更换，菜品[" + dish.Trimmed("cpxx_mc") + "]现在不在该列表中！");
    return found->row;
}

Rows DishCategoryTree(Sql &sql)
{
    // The condition on cpxl_xtnz stands in the join; in the where clause it would drop big
    // categories that have no small one.
    return sql.Query(
        "select cpdl_bh, cpdl_mc, cpxl_bh, cpxl_mc from c_cpdl left "
        "join c_cpxl on cpxl_ssdlbh = cpdl_bh and cpxl_xtnz = 0 where cpdl_xtnz = 0 order by cpdl_bh, cpxl_bh");
}

Rows SmallDishCategories(Sql &sql)
{
    // Doesn't look at the big category, so a small one can appear here though the tree leaves its
    // big one out.
    return sql.Query("select cpxl_bh, cpxl_mc from c_cpxl where cpxl_xtnz = 0 order by cpxl_bh");
}
