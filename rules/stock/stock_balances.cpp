/*
 * Holds the stock rows a transaction works on, locked, and posts receipts and issues to them in
 * memory. The constructor makes and locks the rows; Receive, Issue and Set then change the
 * balances and note the difference, and Save writes them all with one statement. Nothing posted
 * reaches the database without Save, while Remove deletes at once. Places with a cost are made if
 * missing; those without may stay absent.
 */
#include "rules/stock/stock_balances.h"

#include "core/insert_rows.h"

#include <algorithm>

// Case is ignored, as the citext comparisons in the database do, so a place is found however its
// codes are written.
bool StockPlace::operator<(const StockPlace &other) const
{
    const int byWarehouse = warehouse.compare(other.warehouse, Qt::CaseInsensitive);
    return byWarehouse != 0 ? byWarehouse < 0 : goods.compare(other.goods, Qt::CaseInsensitive) < 0;
}

StockBalances::StockBalances(Transaction &change, const Places &places) : change_(change)
{
    if (!places.empty()) MakeAndLock(places);
}

// For a caller that has sent the question earlier with Ask, among its other queries. It asks again
// only if a needed row is missing from the answer.
StockBalances::StockBalances(Transaction &change, const Places &places, const Asked &asked) : change_(change)
{
    TakeOver(asked);
    if (!HasAll(places)) MakeAndLock(places);
}

bool StockBalances::HasAll(const Places &places) const
{
    // A place without a cost may be missing; one with a cost was to be made and must be there.
    return std::ranges::all_of(places,
                               [&](const auto &place) { return !place.second || entries_.contains(place.first); });
}

void StockBalances::MakeAndLock(const Places &places)
{
    // The insert skips a row that exists, but it can be deleted before the select locks it. Asking
    // again then makes it.
    do TakeOver(Ask(change_, places));
    while (!HasAll(places)); // another station deleted a row in between
}

StockBalances::Asked StockBalances::Ask(Transaction &change, const Places &places)
{
    QJsonArray all, made;
    QStringList goods; // by these the server finds the rows: it takes the others for a hundred
    for (const auto &[place, cost] : places) {
        QJsonObject row{{"kc_ckbh", place.warehouse}, {"kc_spbh", place.goods}};
        // A copy goes into the list before the cost is added, so all places are locked but just
        // those with a cost are made.
        all << row;
        goods << place.goods;
        if (!cost) continue;
        row["kc_cbj"] = Json(*cost);
        made << row;
    }
    // Both statements go through the rows in the same order, so that two transactions with common
    // places wait for each other instead of deadlocking. The insert returns just the rows it
    // really made, which is how new ones are recognised.
    return {.made = change.QueryLater("insert into s_kc (kc_ckbh, kc_spbh, kc_cbj) select kc_ckbh, kc_spbh, kc_cbj "
                                      "from json_populate_recordset(null::s_kc, $1) order by kc_ckbh, kc_spbh "
                                      "on conflict (kc_ckbh, kc_spbh) do nothing returning kc_ckbh, kc_spbh",
                                      made),
            .locked = change.QueryLater("select id, kc_ckbh, kc_spbh, kc_sl, kc_cbj from s_kc "
                                        "where kc_spbh = any($2::citext[]) and (kc_ckbh, kc_spbh) in "
                                        "(select kc_ckbh, kc_spbh from json_populate_recordset(null::s_kc, $1)) "
                                        "order by kc_ckbh, kc_spbh for update",
                                        all, goods)};
}

void StockBalances::TakeOver(const Asked &asked)
{
    // The mark is set first and carried over to the locked rows below. When the question is
    // repeated, a row made in an earlier round therefore still counts as new.
    for (const Row &row : *asked.made) entries_[{row.Text("kc_ckbh"), row.Text("kc_spbh")}].isNew = true;

    std::map<StockPlace, Entry> entries;
    for (const Row &row : *asked.locked) {
        const StockPlace place{row.Text("kc_ckbh"), row.Text("kc_spbh")};
        entries[place] = {.id = row.Id(),
                          .balance = {row.Quantity("kc_sl"), row.Amount("kc_cbj")},
                          .isNew = entries_.contains(place) && entries_[place].isNew};
    }
    // Replacing the whole map drops entries that were marked but not locked.
    entries_ = std::move(entries);
}

const StockBalance *StockBalances::Find(const StockPlace &place) const
{
    const auto found = entries_.find(place);
    return found == entries_.end() ? nullptr : &found->second.balance;
}

StockBalance StockBalances::Receive(const StockPlace &place, Quantity quantity, Money amount)
{
    // The place must have been asked for with a cost; at throws if it isn't held.
    Entry &entry = entries_.at(place);
    const Quantity total = entry.balance.quantity + quantity;
    const Money cost = entry.balance.cost, paid = amount.DividedBy(quantity);
    // With a shortage the average would leave what was ever paid.
    if ((!entry.isNew || entry.posted) && total != Quantity{})
        entry.balance.cost = std::clamp(amount.WithProductDividedBy(entry.balance.quantity, cost, total),
                                        std::min(cost, paid), std::max(cost, paid));
    entry.balance.quantity = total;
    entry.change += quantity;
    entry.posted = true;
    return entry.balance;
}

StockBalance StockBalances::Issue(const StockPlace &place, Quantity quantity)
{
    const auto found = entries_.find(place);
    // A place without a stock row gives an empty balance and isn't saved. For the others the
    // quantity may fall below zero, and the cost stays.
    if (found == entries_.end()) return {};
    found->second.balance.quantity -= quantity;
    found->second.change -= quantity;
    found->second.posted = true;
    return found->second.balance;
}

void StockBalances::Set(const StockPlace &place, const StockBalance &balance)
{
    Entry &entry = entries_.at(place);
    // Save adds differences, so the new quantity is noted as what it adds to the present one: from
    // 10 to 12 is 2.
    entry.change += balance.quantity - entry.balance.quantity;
    entry.balance = balance;
    entry.posted = true;
}

void StockBalances::Remove(const StockPlace &place)
{
    change_.Execute("delete from s_kc where id = $1", entries_.at(place).id);
    // Erased here too, so that Save doesn't try to update the deleted row.
    entries_.erase(place);
}

// Quantities are sent as differences and costs as they are. The differences aren't reset
// afterwards, so a second call would add them again.
void StockBalances::Save()
{
    QJsonArray changes;
    for (const auto &[place, entry] : entries_) {
        // Rows that were locked but not posted to are left as they are.
        if (!entry.posted) continue;
        changes << QJsonObject{{"id", entry.id}, {"more", Json(entry.change)}, {"cost", Json(entry.balance.cost)}};
    }
    if (changes.isEmpty()) return;
    change_.ExecuteLater(
        "update s_kc set kc_sl = kc_sl + more, kc_cbj = cost "
        "from json_to_recordset($1) changed (id bigint, more numeric, cost numeric) where s_kc.id = changed.id",
        changes);
}

// Deletes the rows of all warehouses, whatever quantity they hold, within the caller's
// transaction.
void StockBalances::ForgetGoods(Transaction &change, const QString &code)
{
    change.Execute("delete from s_kc where kc_spbh = $1", code);
}

void StockBalances::ForgetWarehouse(Transaction &change, const QString &code)
{
    change.Execute("delete from s_kc where kc_ckbh = $1", code);
}
