/*
 * Loads from c_cpcf what dishes consist of: other dishes where cpcf_cflx is 1, goods where it is
 * 0. Ask prepares both queries, the constructor files their rows by dish code, and Add may run
 * again for parts of set menus that weren't among the dishes. After that the lookups work from
 * memory. The warehouse comes from the output plan by the dish's category; without one the recipe
 * carries a refusal, and GoodsIn and Places pass over its goods.
 */
#include "rules/ordering/recipes.h"

#include "rules/catalogue/output_plans.h"

#include <algorithm>

Recipes::Asked Recipes::Ask(Sql &sql, const LoginState &login, const QStringList &dishes)
{
    return {.parts = sql.QueryLater("select cpcf_cpbh, cpxx_bh, cpxx_mc, cpcf_cfsl "
                                    "from c_cpcf join c_cpxx on cpxx_bh = cpcf_cfbh "
                                    "where cpcf_cpbh = any($1::citext[]) and cpcf_cflx = 1 order by c_cpcf.id",
                                    dishes),
            .goods = sql.QueryLater(GoodsOf(login, dishes))};
}

// Asked at each dish that is added: two more joins would take longer to plan than all of it takes to run.
Sql::Statement Recipes::GoodsOf(const LoginState &login, const QStringList &dishes)
{
    // A dish that gets no row here, because it has no goods or its cpxx_sftcxm isn't 0, gets no
    // entry in recipes_. Of then answers with an empty recipe, without a refusal.
    return {"select cpcf_cpbh, cpxx_mc, cpxx_xlbh, spxx_bh, spxx_mc, spxx_dj, spxx_fkcck, cpcf_cfsl, "
            "(select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh), (select cpfa_mc from c_cpfa where cpfa_bh = $2) "
            "from c_cpcf join c_cpxx on cpxx_bh = cpcf_cpbh and cpxx_sftcxm = 0 join s_spxx on spxx_bh = cpcf_cfbh "
            "where cpcf_cpbh = any($1::citext[]) and cpcf_cflx = 0 order by c_cpcf.id",
            {dishes, login.PointMenuPlan}};
}

Recipes::Recipes(const LoginState &login, const QStringList &dishes, const Asked &asked)
{
    for (const Row &part : *asked.parts) {
        parts_[part.Text("cpcf_cpbh")].push_back({part.Text("cpxx_bh"), part.Quantity("cpcf_cfsl")});
        partNames_[part.Text("cpxx_bh")] = part.Trimmed("cpxx_mc");
    }
    Add(login, dishes, *asked.goods);
}

QStringList Recipes::OtherParts() const
{
    // Dishes that were asked for already must stay out: Add would sum their goods a second time. A
    // part that two set menus share is listed twice, which does no harm, as `= any` still finds
    // each of its rows once.
    QStringList others;
    for (const auto &[setMenu, parts] : parts_)
        for (const Portion &part : parts)
            if (!dishes_.contains(part.dish, Qt::CaseInsensitive)) others << part.dish;
    return others;
}

void Recipes::Add(const LoginState &login, const QStringList &dishes, const Rows &goodsOfDishes)
{
    // Amounts are added to what is there, so a dish may pass through here only once.
    dishes_ << dishes;
    const OutputPlans plan(login);
    for (const Row &row : goodsOfDishes) {
        Recipe &recipe = recipes_[row.Text("cpcf_cpbh")];
        // The rows of one dish share its category, so each sets the same warehouse or the same
        // refusal again.
        if (const auto output = plan.ForCategory(row.Text("cpxx_xlbh"))) {
            recipe.warehouse = output->warehouse;
            recipe.department = output->department;
        } else {
            recipe.refusal = "菜品[" + row.Text("cpxx_mc") + "]的小类[" + row.Text("cpxl_mc") + "]在出品方案[" +
                             row.Text("cpfa_mc") + "]中没有设置出品仓库，不能进行消费！";
        }
        const QString code = row.Text("spxx_bh");
        // Goods that a recipe names twice become one entry: 0.2 and 0.3 give 0.5. Name, cost and
        // the controlled flag are those of the first row.
        auto goods = std::find_if(recipe.goods.begin(), recipe.goods.end(),
                                  [&](const RecipeGoods &one) { return one.code == code; });
        if (goods == recipe.goods.end())
            goods = recipe.goods.insert(goods,
                                        {code, row.Text("spxx_mc"), {}, row.Amount("spxx_dj"), row.Flag("spxx_fkcck")});
        goods->amount += row.Quantity("cpcf_cfsl");
    }
}

const std::vector<Portion> &Recipes::PartsOf(const QString &setMenu) const
{
    // Static, because the caller gets a reference that has to outlive the call.
    static const std::vector<Portion> none;
    const auto found = parts_.find(setMenu);
    return found == parts_.end() ? none : found->second;
}

// Throws std::out_of_range for a dish that wasn't read as part of a set menu.
QString Recipes::NameOfPart(const QString &dish) const { return partNames_.at(dish); }

const Recipe &Recipes::Of(const QString &dish) const
{
    static const Recipe none;
    const auto found = recipes_.find(dish);
    return found == recipes_.end() ? none : found->second;
}

std::vector<GoodsUse> Recipes::GoodsIn(const std::vector<Portion> &made) const
{
    std::vector<GoodsUse> uses;
    for (const Portion &portion : made) {
        const Recipe &recipe = Of(portion.dish);
        // Without a warehouse there is no place to take the goods from. Whoever needs to turn the
        // dish down has to look at the refusal himself.
        if (!recipe.refusal.isEmpty()) continue;
        for (const RecipeGoods &goods : recipe.goods) {
            const StockPlace place{recipe.warehouse, goods.code};
            // The department belongs to the key: goods that two departments take from the same
            // warehouse stay two uses.
            auto use = std::ranges::find_if(uses, [&](const GoodsUse &one) {
                return one.place == place && SameCode(one.department, recipe.department);
            });
            if (use == uses.end()) use = uses.insert(use, {recipe.department, place, {}, goods.unitCost});
            // Two portions with 0.3 each and one of another dish with 0.5 make 1.1, if place and
            // department agree.
            use->quantity += portion.quantity.Times(goods.amount);
        }
    }
    return uses;
}

StockBalances::Places Recipes::Places() const
{
    StockBalances::Places places;
    for (const auto &[dish, recipe] : recipes_)
        for (const RecipeGoods &goods : recipe.goods)
            if (recipe.refusal.isEmpty())
                places[{recipe.warehouse, goods.code}] = goods.controlled ? std::nullopt
                                                                          : std::optional(goods.unitCost);
    return places;
}

QStringList Recipes::ControlledGoods() const
{
    QStringList controlled;
    for (const auto &[dish, recipe] : recipes_)
        for (const RecipeGoods &goods : recipe.goods)
            if (goods.controlled) controlled << goods.code;
    return controlled;
}
