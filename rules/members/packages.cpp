/*
 * Reads and changes what is left on members' count and time cards in c_hyjcjl. A row with
 * hyjcjl_xcxs = 0 is limited and keeps its remainder in hyjcjl_xcxssl; a row with 1 is unlimited
 * and keeps a number of days there. Usable lists both kinds for a member. The two static methods
 * run in the caller's transaction and touch only limited cards whose hyjcjl_fdmc is empty.
 */
#include "rules/members/packages.h"

#include "core/clock.h"
#include "core/insert_rows.h"
#include "core/quantities.h"

#include <QDateTime>

namespace {

UsablePackage From(const Row &row, bool isUnlimited)
{
    return {.dish = row.Trimmed("hyjcjl_cpbh"),
            .name = row.Trimmed("cpxx_mc"),
            .isTime = row.Int("hyjcjl_lx") == 1,
            .isUnlimited = isUnlimited,
            .left = isUnlimited ? Quantity{} : row.Quantity("kysl"),
            .house = row.Text("hyjcjl_fdmc")};
}

bool IsValid(const Row &unlimited)
{
    // The days run from the minute of purchase: bought on 2024-01-01 10:00 with 30 in
    // hyjcjl_xcxssl, a card ends on 2024-01-31 10:00 and is already out at that minute. A date
    // that can't be parsed makes it invalid.
    const auto bought = QDateTime::fromString(unlimited.Trimmed("hyjcjl_rq").left(16), "yyyy-MM-dd HH:mm");
    const int days = int(unlimited.Quantity("hyjcjl_xcxssl").Units() / Quantity::Whole(1).Units());
    return bought.isValid() && bought.addDays(days) > Now();
}

} // namespace

std::vector<UsablePackage> Packages::Usable(const QString &member) const
{
    std::vector<UsablePackage> usable;
    for (const Row &row : db_.Query(
             "select hyjcjl_cpbh, cpxx_mc, hyjcjl_lx, hyjcjl_fdmc, sum(hyjcjl_xcxssl) as kysl from c_hyjcjl left "
             "join c_cpxx on cpxx_bh = hyjcjl_cpbh where hyjcjl_hybh = $1 and hyjcjl_xcxs = 0 and hyjcjl_xcxssl > 0 "
             "group by hyjcjl_cpbh, cpxx_mc, hyjcjl_lx, hyjcjl_dckc, hyjcjl_fdmc "
             "order by hyjcjl_fdmc <> '', min(c_hyjcjl.id)",
             member))
        usable.push_back(From(row, false));

    // Marks where the unlimited cards begin, so that a limited card of the same dish doesn't hide
    // an unlimited one.
    const size_t limited = usable.size();
    for (const Row &row :
         db_.Query("select c_hyjcjl.*, cpxx_mc from c_hyjcjl left join c_cpxx on cpxx_bh = hyjcjl_cpbh "
                   "where hyjcjl_hybh = $1 and hyjcjl_xcxs = 1 and hyjcjl_xcxssl > 0 order by c_hyjcjl.id",
                   member)) {
        const UsablePackage card = From(row, true);
        const auto same = [&](const UsablePackage &other) {
            return SameCode(other.dish, card.dish) && other.isTime == card.isTime && other.house == card.house;
        };
        // An expired card is never added, so it can't keep out a later valid one. Of several valid
        // ones for the same dish, kind and house, the one with the lowest id is listed.
        if (IsValid(row) && std::none_of(usable.begin() + long(limited), usable.end(), same)) usable.push_back(card);
    }
    return usable;
}

void Packages::DeductCountCards(Transaction &change, const QString &member, std::vector<PackageUse> uses)
{
    QStringList dishes;
    QJsonArray taken;
    for (const PackageUse &use : uses) dishes << use.dish;
    if (dishes.isEmpty()) return;

    // The rows stay locked until the transaction ends, so two bills can't spend the same
    // remainder. With 3 and 5 left on two cards, a use of 4 takes 3 from the older and 1 from the
    // newer.
    for (const Row &card : change.Query(
             "select id, hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxssl from c_hyjcjl where hyjcjl_hybh = $1 "
             "and hyjcjl_xcxs = 0 and hyjcjl_xcxssl > 0 and hyjcjl_fdmc = '' and hyjcjl_cpbh = any($2::citext[]) "
             "order by id for update",
             member, dishes)) {
        Quantity left = card.Quantity("hyjcjl_xcxssl");
        for (PackageUse &use : uses) {
            // The query picks by dish alone, so the kind is compared here.
            if (!SameCode(use.dish, card.Text("hyjcjl_cpbh")) || use.isTime != (card.Int("hyjcjl_lx") == 1)) continue;
            const Quantity part = std::min(left, use.count);
            left -= part;
            use.count -= part;
        }
        taken << QJsonObject{{"id", card.Id()}, {"count", Json(card.Quantity("hyjcjl_xcxssl") - left)}};
    }
    // Whatever no card could cover is still in `count`; this throws before the update is handed
    // over.
    for (const PackageUse &use : uses)
        if (use.count > Quantity{})
            throw Error(use.isTime ? "本单扣除分钟数不能大于可用的总分钟数。" : "本单扣除次数不能大于可用的总次数。");
    change.ExecuteLater("update c_hyjcjl set hyjcjl_xcxssl = hyjcjl_xcxssl - used.count "
                        "from json_to_recordset($1) used (id bigint, count numeric) where c_hyjcjl.id = used.id",
                        taken);
}

void Packages::RestoreCountCards(Transaction &change, const QString &member, const std::vector<PackageUse> &uses)
{
    if (uses.empty()) return;
    QJsonArray given;
    for (const PackageUse &use : uses)
        given << QJsonObject{{"dish", use.dish}, {"kind", Json(use.isTime)}, {"count", Json(use.count)}};
    // An emptied card qualifies too, as the subselect doesn't ask what is left. Without a card
    // max(id) is null and nothing is updated. A dish and kind given twice would count once, since
    // an update joins each row only once.
    change.Execute(
        "update c_hyjcjl set hyjcjl_xcxssl = hyjcjl_xcxssl + used.count "
        "from json_to_recordset($2) used (dish citext, kind integer, count numeric) where id = (select max(id) "
        "from c_hyjcjl where hyjcjl_hybh = $1 and hyjcjl_xcxs = 0 and hyjcjl_fdmc = '' and hyjcjl_cpbh = used.dish "
        "and hyjcjl_lx = used.kind)",
        member, given);
}
