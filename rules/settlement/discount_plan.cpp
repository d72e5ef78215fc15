/*
 * Loads discount plans with their rules and finds the rate for a line. A plan comes from Usable or
 * Named, For drops the rules whose conditions this bill doesn't meet, and RateFor then picks from
 * what is left. RateFor doesn't look at conditions, so For has to come first.
 */
#include "rules/settlement/discount_plan.h"

#include "core/made_row.h"
#include "core/quantities.h"
#include "rules/settlement/discount_plans.h"

#include <algorithm>

namespace {

std::vector<DiscountPlan> WithRules(Database &db, const Rows &rows)
{
    std::vector<DiscountPlan> plans;
    std::map<QString, size_t, CodeOrder> places;
    QStringList codes;
    for (const Row &row : rows) {
        // The code is used untrimmed for the lookup, as the rules name it, and trimmed only in the
        // plan.
        codes << row.Text("yhfa_bh");
        places[codes.last()] = plans.size();
        plans.push_back({codes.last().trimmed(), row.Trimmed("yhfa_mc"), row.Rate("yhfa_zddzbl"), {}});
    }
    if (codes.isEmpty()) return plans;

    // One query serves all plans. Its order is kept within each plan, and RateFor relies on it.
    for (const Row &row : DiscountPlans(db).Rules(codes))
        plans[places.at(row.Text("yhfamx_fabh"))].rules.push_back(DiscountRule::From(row));
    return plans;
}

} // namespace

// item, needed, xmmc and tjxmmc are names given by DiscountPlans::Rules, not columns of the table.
// AsRow writes the same names, so the three must change together.
DiscountRule DiscountRule::From(const Row &row)
{
    return {.kind = row.Int("yhfamx_yhlx"),
            .item = {row.Trimmed("yhfamx_xmbh"), row.Id("item")},
            .itemName = row.Trimmed("xmmc"),
            .rate = row.Rate("yhfamx_dzbl"),
            .needsConsumption = row.Flag("yhfamx_sftjje"),
            .consumption = row.Amount("yhfamx_tjje"),
            .needsDish = row.Flag("yhfamx_sftjxm"),
            .dish = {row.Trimmed("yhfamx_tjxmbh"), row.Id("needed")},
            .dishName = row.Trimmed("tjxmmc"),
            .id = row.Id()};
}

Row DiscountRule::AsRow() const
{
    return MakeRow({{"id", id},
                    {"yhfamx_yhlx", kind},
                    {"yhfamx_xmbh", item.code},
                    {"item", item.id},
                    {"xmmc", itemName},
                    {"yhfamx_dzbl", rate},
                    {"yhfamx_sftjje", needsConsumption},
                    {"yhfamx_tjje", consumption},
                    {"yhfamx_sftjxm", needsDish},
                    {"yhfamx_tjxmbh", dish.code},
                    {"needed", dish.id},
                    {"tjxmmc", dishName}});
}

bool DiscountRule::Covers(const SettlementLine &line) const
{
    switch (kind) {
    case BigCategory: return SameCode(item.code, line.bigCategory);
    case SmallCategory: return SameCode(item.code, line.category);
    default: return SameCode(item.code, line.dish);
    }
}

std::vector<DiscountPlan> DiscountPlan::Usable(Database &db, const QString &period)
{
    return WithRules(db, DiscountPlans(db).Usable(period));
}

std::vector<DiscountPlan> DiscountPlan::Named(Database &db, const QStringList &codes)
{
    if (codes.isEmpty()) return {};
    return WithRules(db, db.Query("select * from c_yhfa where yhfa_bh = any($1::citext[])", codes));
}

DiscountPlan DiscountPlan::For(const std::vector<SettlementLine *> &lines, Money consumption) const
{
    DiscountPlan plan = *this;
    std::erase_if(plan.rules, [&](const DiscountRule &rule) {
        const auto isNeeded = [&](const SettlementLine *line) { return SameCode(line->dish, rule.dish.code); };
        // Both conditions must hold where both are set. A rule from 200 on is dropped at 199.99
        // and stays at 200.
        return (rule.needsConsumption && consumption < rule.consumption) ||
               (rule.needsDish && std::none_of(lines.begin(), lines.end(), isNeeded));
    });
    return plan;
}

std::optional<Rate> DiscountPlan::RateFor(const SettlementLine &line) const
{
    // Searched from the end, where the narrower kinds stand: with 0.9 for the big category and 0.8
    // for the dish, the line gets 0.8.
    const auto rule = std::find_if(rules.rbegin(), rules.rend(),
                                   [&](const DiscountRule &one) { return one.Covers(line); });
    if (rule != rules.rend()) return rule->rate;
    // A bill rate of exactly 1 is still an answer, unlike one above 1.
    return billRate <= Rate::Whole(1) ? std::optional(billRate) : std::nullopt;
}

// The pointer leads into the caller's vector and is good only while that stays alive and
// unchanged.
const DiscountPlan *FindPlan(const std::vector<DiscountPlan> &plans, const QString &code)
{
    const auto found = std::ranges::find_if(plans, [&](const DiscountPlan &plan) { return SameCode(plan.code, code); });
    return found == plans.end() ? nullptr : &*found;
}
