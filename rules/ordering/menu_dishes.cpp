/*
 * Keeps the dishes of the current menu in memory and answers searches from there. All reads them
 * on first use and adjusts the prices, Find filters and ranks them, ReadCounts refreshes counts
 * and prices after the order has changed, and Renew drops them so that the next access reads
 * again. The dishes stand by code, and the pointers that Find collects point into that one list,
 * so nothing may renew it while they are in use.
 */
#include "rules/ordering/menu_dishes.h"

#include "core/made_row.h"

#include <algorithm>

namespace {

// What orders that aren't saved yet hold is taken already.
const QString counts =
    "cpxx_sflsgq, case when cpxx_sflsgq <> 0 then '临时沽清' when cpxx_sfgq <> 0 then "
    "trim_scale(greatest(cpxx_gqsl - coalesce((select sum(cpsl) from c_tempa where cpbh = cpxx_bh and cpsl > 0), 0), "
    "0))::text end as gqsl";

// Of the three prices the first that isn't null counts: tjcp_bzdj, then cdmx_cpbzdj, then
// cpxx_bzdj. ShowNextPrices may replace it later.
QString Columns()
{
    return "c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_jm, cpxx_txm, cpxx_bz, cpxx_dw, cpxx_dlbh, cpxx_xlbh, "
           "cpxx_sftcxm, coalesce(tjcp_bzdj, cdmx_cpbzdj, cpxx_bzdj) as price, " +
           counts + ", " + DishPrices::columns;
}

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
              .isOnMenu = !row.IsNull("cdmx_cpbh"),
              .isSetMenu = row.Flag("cpxx_sftcxm"),
              .prices = DishPrices::From(row)};
    // The line breaks keep a search from matching across two fields: with name AB and mnemonic CD,
    // BC finds nothing.
    dish.text = QStringList{capitals("cpxx_mc"), dish.mnemonic, dish.barcode, dish.code, capitals("cpxx_bz")}.join(
        '\n');
    return dish;
}

std::vector<MenuDishes::Dish> &MenuDishes::All()
{
    if (dishes_) return *dishes_;
    const LaterRows soldElsewhere = dm_.db.QueryLater(SoldElsewhere());
    const Rows dishes = dm_.db.Query(
        {"select " + Columns() + " from " + DishPrices::sources +
             " where cpxx_sfjy = 0 and (cdmx_cpbh is not null or tjcp_cpbh is not null) order by cpxx_bh",
         DishPrices::Values(order_.menu, dm_.login, today_)});
    // Must exist before ShowNextPrices, which works on *dishes_.
    dishes_.emplace();
    for (const Row &row : dishes) dishes_->push_back(Read(row));
    ShowNextPrices(*soldElsewhere);
    return *dishes_;
}

Sql::Statement MenuDishes::SoldElsewhere() const { return DishPrices::SpecialsSoldOn(today_, {}, order_.bill); }

// Once the specials are sold, a dish costs what it usually does.
bool MenuDishes::ShowNextPrices(const Rows &soldElsewhere)
{
    Specials elsewhere;
    for (const Row &row : soldElsewhere) elsewhere[row.Id()] = row.Quantity("quantity");
    bool changed = false;
    for (Dish &dish : *dishes_) {
        DishPrice next = dish.prices.usual;
        if (dish.prices.special) {
            // Portions on this order count both for the day and for the table: 8 elsewhere and 2
            // here are passed as 10 and 2. No value from Left means no limit, so the special price
            // stays.
            const Quantity atTable = order_.SoldAt(dish.code, *dish.prices.special);
            const auto left = dish.prices.limits.Left(elsewhere[dish.prices.special->special] + atTable, atTable);
            if (!left || *left > Quantity{}) next = *dish.prices.special;
        }
        if (next.price == dish.row.Amount("price")) continue;
        dish.row = ChangedRow(dish.row, {{"price", next.price}});
        changed = true;
    }
    return changed;
}

// A special may be listed without standing on the menu; the other views need it there. MostOrdered
// lets the whole menu pass here and is cut down in KeepMostOrdered.
bool MenuDishes::IsOn(DishView view, const Dish &dish)
{
    if (view == DishView::Specials) return dish.prices.special.has_value();
    return dish.isOnMenu && (view != DishView::SetMenus || dish.isSetMenu);
}

bool MenuDishes::Matches(const Dish &dish, const DishFilter &filter)
{
    return (filter.text.isEmpty() || dish.text.contains(filter.text)) &&
           (filter.bigCategory.isEmpty() || SameCode(dish.bigCategory, filter.bigCategory)) &&
           (filter.smallCategory.isEmpty() || SameCode(dish.smallCategory, filter.smallCategory));
}

// Dishes without a count drop out. Find filters first, so these are the top 20 of the matches, not
// the matches among the top 20.
void MenuDishes::KeepMostOrdered(std::vector<const Dish *> &dishes) const
{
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
    // Code goes before barcode and barcode before mnemonic. Two listed dishes with the same
    // mnemonic name neither, and the search falls back to 0, as it does for an empty list.
    for (const auto field : {&Dish::code, &Dish::barcode, &Dish::mnemonic}) {
        const auto isIt = [&](const Dish *dish) { return dish->*field == text; };
        const auto found = std::find_if(dishes.begin(), dishes.end(), isIt);
        if (found != dishes.end() && std::find_if(found + 1, dishes.end(), isIt) == dishes.end())
            return int(found - dishes.begin());
    }
    return 0;
}

FoundDishes MenuDishes::Find(DishView view, const DishFilter &typed)
{
    DishFilter filter = typed;
    // Read stores capitals without outer spaces, and Matches and Named compare exactly.
    filter.text = typed.text.trimmed().toUpper();
    std::vector<const Dish *> dishes;
    for (const Dish &dish : All())
        if (IsOn(view, dish) && Matches(dish, filter)) dishes.push_back(&dish);

    if (view == DishView::MostOrdered) KeepMostOrdered(dishes);
    FoundDishes found{.current = filter.text.isEmpty() ? 0 : Named(dishes, filter.text)};
    found.rows.reserve(dishes.size());
    for (const Dish *dish : dishes) found.rows.push_back(dish->row);
    return found;
}

bool MenuDishes::ReadCounts()
{
    if (!dishes_) return false;
    const auto isCounted = [](const Dish &dish) { return !dish.row.IsNull("gqsl"); };
    const auto hasDailyLimit = [](const Dish &dish) { return dish.prices.limits.perDay != Quantity{}; };
    const bool isAnyCounted = std::ranges::any_of(*dishes_, isCounted);
    // With no daily limit, sales on other orders can't change a price, and with no count there is
    // nothing to read: only this order matters, and that costs no statement.
    if (!isAnyCounted && std::ranges::none_of(*dishes_, hasDailyLimit)) return ShowNextPrices({});

    const LaterRows soldElsewhere = dm_.db.QueryLater(SoldElsewhere());
    const Rows stored = dm_.db.Query("select cpxx_bh, " + counts +
                                     " from c_cpxx where cpxx_sfgq <> 0 or cpxx_sflsgq <> 0");
    bool changed = ShowNextPrices(*soldElsewhere);
    if (!isAnyCounted) return changed;
    std::map<QString, Row, CodeOrder> counted;
    for (const Row &row : stored) counted.emplace(row.Trimmed("cpxx_bh"), row);
    for (Dish &dish : *dishes_) {
        const auto row = counted.find(dish.code);
        const QString now = row == counted.end() ? QString() : row->second.Text("gqsl");
        // The flag needs no test of its own: it is set exactly when the text is the one for a
        // temporary stop.
        if (now == dish.row.Text("gqsl")) continue;
        // An empty text must go back to null, as isCounted tests for null.
        dish.row = ChangedRow(dish.row, {{"gqsl", now.isEmpty() ? SqlValue(std::nullopt) : SqlValue(now)},
                                         {"cpxx_sflsgq", row != counted.end() && row->second.Flag("cpxx_sflsgq")}});
        changed = true;
    }
    return changed;
}

void MenuDishes::Renew()
{
    dishes_.reset();
    // The period is stored anew too, or IsOutdated would stay true.
    period_ = dm_.login.DiningSlotStart;
    today_ = Today();
}

Row MenuDishes::Listed(DishView view, const Row &dish)
{
    // Compares ids, because the caller's row may date from before Renew.
    for (const Dish &one : All())
        if (one.row.Id() == dish.Id() && IsOn(view, one)) return one.row;
    throw Error("就餐时段已经更换，菜品[" + dish.Trimmed("cpxx_mc") + "]现在不在该列表中！");
}
