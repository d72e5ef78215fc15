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
        codes << row.Text("yhfa_bh");
        places[codes.last()] = plans.size();
        plans.push_back({codes.last().trimmed(), row.Trimmed("yhfa_mc"), row.Amount("yhfa_zddzbl"), {}});
    }
    if (codes.isEmpty()) return plans;

    for (const Row &row : DiscountPlans(db).Rules(codes))
        plans[places.at(row.Text("yhfamx_fabh"))].rules.push_back(DiscountRule::From(row));
    return plans;
}

} // namespace

DiscountRule DiscountRule::From(const Row &row)
{
    return {.yhlx = row.Int("yhfamx_yhlx"),
            .xmbm = {row.Trimmed("yhfamx_xmbh"), row.Id("item")},
            .xmmc = row.Trimmed("xmmc"),
            .dzbl = row.Amount("yhfamx_dzbl"),
            .sftjje = row.Flag("yhfamx_sftjje"),
            .tjje = row.Amount("yhfamx_tjje"),
            .sftjxm = row.Flag("yhfamx_sftjxm"),
            .tjxmbh = {row.Trimmed("yhfamx_tjxmbh"), row.Id("needed")},
            .tjxmmc = row.Trimmed("tjxmmc"),
            .id = row.Id()};
}

Row DiscountRule::AsRow() const
{
    return MakeRow({{"id", id},
                    {"yhfamx_yhlx", yhlx},
                    {"yhfamx_xmbh", xmbm.code},
                    {"item", xmbm.id},
                    {"xmmc", xmmc},
                    {"yhfamx_dzbl", dzbl},
                    {"yhfamx_sftjje", sftjje},
                    {"yhfamx_tjje", tjje},
                    {"yhfamx_sftjxm", sftjxm},
                    {"yhfamx_tjxmbh", tjxmbh.code},
                    {"needed", tjxmbh.id},
                    {"tjxmmc", tjxmmc}});
}

bool DiscountRule::Covers(const SettlementLine &line) const
{
    switch (yhlx) {
    case BigCategory: return SameCode(xmbm.code, line.cpdlbh);
    case SmallCategory: return SameCode(xmbm.code, line.cpxlbh);
    default: return SameCode(xmbm.code, line.cpbh);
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
        const auto isNeeded = [&](const SettlementLine *line) { return SameCode(line->cpbh, rule.tjxmbh.code); };
        return (rule.sftjje && consumption < rule.tjje) ||
               (rule.sftjxm && std::none_of(lines.begin(), lines.end(), isNeeded));
    });
    return plan;
}

std::optional<Money> DiscountPlan::RateFor(const SettlementLine &line) const
{
    const auto rule = std::find_if(rules.rbegin(), rules.rend(),
                                   [&](const DiscountRule &one) { return one.Covers(line); });
    if (rule != rules.rend()) return rule->dzbl;
    return yhfa_zddzbl <= Money::Whole(1) ? std::optional(yhfa_zddzbl) : std::nullopt;
}

const DiscountPlan *FindPlan(const std::vector<DiscountPlan> &plans, const QString &code)
{
    const auto found = std::ranges::find_if(plans,
                                            [&](const DiscountPlan &plan) { return SameCode(plan.yhfa_bh, code); });
    return found == plans.end() ? nullptr : &*found;
}
