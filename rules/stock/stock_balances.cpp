#include "rules/stock/stock_balances.h"

#include <algorithm>

bool StockPlace::operator<(const StockPlace &other) const
{
    const int byWarehouse = warehouse.compare(other.warehouse, Qt::CaseInsensitive);
    return byWarehouse != 0 ? byWarehouse < 0 : goods.compare(other.goods, Qt::CaseInsensitive) < 0;
}

StockBalances::StockBalances(Transaction &change, const Places &places) : change_(change)
{
    if (!places.empty()) MakeAndLock(places);
}

StockBalances::StockBalances(Transaction &change, const Places &places, const Rows &made, const Rows &locked)
    : change_(change)
{
    TakeOver(made, locked);
    if (!HasAll(places)) MakeAndLock(places);
}

bool StockBalances::HasAll(const Places &places) const
{
    return std::ranges::all_of(places,
                               [&](const auto &place) { return !place.second || entries_.contains(place.first); });
}

void StockBalances::MakeAndLock(const Places &places)
{
    const Questions questions = QuestionsFor(places);
    do {
        const std::vector<Rows> answers = change_.QueryTogether({questions.make, questions.lock});
        TakeOver(answers[0], answers[1]);
    } while (!HasAll(places)); // another station deleted a row in between
}

StockBalances::Questions StockBalances::QuestionsFor(const Places &places)
{
    QStringList warehouses, goods, newWarehouses, newGoods, newCosts;
    for (const auto &[place, cost] : places) {
        warehouses << place.warehouse;
        goods << place.goods;
        if (!cost) continue;
        newWarehouses << place.warehouse;
        newGoods << place.goods;
        newCosts << cost->Exact();
    }
    return {{"insert into s_kc (kc_ckbh, kc_spbh, kc_cbj) select * "
             "from unnest($1::citext[], $2::citext[], $3::numeric[]) order by 1, 2 "
             "on conflict (kc_ckbh, kc_spbh) do nothing returning kc_ckbh, kc_spbh",
             {newWarehouses, newGoods, newCosts}},
            {"select id, kc_ckbh, kc_spbh, kc_sl, kc_cbj from s_kc "
             "where (kc_ckbh, kc_spbh) in (select * from unnest($1::citext[], $2::citext[])) "
             "order by kc_ckbh, kc_spbh for update",
             {warehouses, goods}}};
}

void StockBalances::TakeOver(const Rows &made, const Rows &locked)
{
    for (const Row &row : made) entries_[{row.Text("kc_ckbh"), row.Text("kc_spbh")}].isNew = true;

    std::map<StockPlace, Entry> entries;
    for (const Row &row : locked) {
        const StockPlace place{row.Text("kc_ckbh"), row.Text("kc_spbh")};
        entries[place] = {.id = row.Id(),
                          .balance = {row.Amount("kc_sl"), row.Amount("kc_cbj")},
                          .isNew = entries_.contains(place) && entries_[place].isNew};
    }
    entries_ = std::move(entries);
}

const StockBalance *StockBalances::Find(const StockPlace &place) const
{
    const auto found = entries_.find(place);
    return found == entries_.end() ? nullptr : &found->second.balance;
}

StockBalance StockBalances::Receive(const StockPlace &place, Money quantity, Money amount)
{
    Entry &entry = entries_.at(place);
    const Money total = entry.balance.quantity + quantity, cost = entry.balance.cost, paid = amount.DividedBy(quantity);
    // With a shortage the average would leave what was ever paid.
    if ((!entry.isNew || entry.posted) && total != Money{})
        entry.balance.cost = std::clamp(amount.WithProductDividedBy(entry.balance.quantity, cost, total),
                                        std::min(cost, paid), std::max(cost, paid));
    entry.balance.quantity = total;
    entry.change += quantity;
    entry.posted = true;
    return entry.balance;
}

StockBalance StockBalances::Issue(const StockPlace &place, Money quantity)
{
    const auto found = entries_.find(place);
    if (found == entries_.end()) return {};
    found->second.balance.quantity -= quantity;
    found->second.change -= quantity;
    found->second.posted = true;
    return found->second.balance;
}

void StockBalances::Set(const StockPlace &place, const StockBalance &balance)
{
    Entry &entry = entries_.at(place);
    entry.change += balance.quantity - entry.balance.quantity;
    entry.balance = balance;
    entry.posted = true;
}

void StockBalances::Remove(const StockPlace &place)
{
    change_.Execute("delete from s_kc where id = $1", entries_.at(place).id);
    entries_.erase(place);
}

void StockBalances::Save()
{
    QStringList ids, changes, costs;
    for (const auto &[place, entry] : entries_) {
        if (!entry.posted) continue;
        ids << QString::number(entry.id);
        changes << entry.change.Exact();
        costs << entry.balance.cost.Exact();
    }
    if (ids.isEmpty()) return;
    change_.ExecuteLater(
        "update s_kc set kc_sl = kc_sl + changed.sl, kc_cbj = changed.cbj "
        "from unnest($1::bigint[], $2::numeric[], $3::numeric[]) changed (id, sl, cbj) where s_kc.id = changed.id",
        ids, changes, costs);
}

void StockBalances::ForgetGoods(Transaction &change, const QString &code)
{
    change.Execute("delete from s_kc where kc_spbh = $1", code);
}

void StockBalances::ForgetWarehouse(Transaction &change, const QString &code)
{
    change.Execute("delete from s_kc where kc_ckbh = $1", code);
}
