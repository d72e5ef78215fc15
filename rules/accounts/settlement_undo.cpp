/*
 * Undoes a settlement inside the caller's transaction, either so that its bills are open again or
 * so that they are gone too. Both ways start with Hold, which locks the rows, refuses what can't
 * be undone and hands the later steps a HeldSettlement. These put the member's account and cards
 * back and return the money; RemoveRecords comes last because it deletes records that the steps
 * before it start from. Nothing here commits, so after an Error the caller has to drop the
 * transaction.
 */
#include "rules/accounts/settlement_undo.h"

#include "core/insert_rows.h"
#include "core/quantities.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_account.h"
#include "rules/members/packages.h"
#include "rules/settlement/settlement_line.h"
#include "rules/staff/money_taken.h"
#include "rules/stock/stock_balances.h"
#include "rules/stock/stock_document_type.h"
#include "rules/tables/table_state.h"

namespace {

constexpr int barCounterReturn = 1; // bkjz_djlx

// A settlement and its bills, held against the other stations.
struct HeldSettlement {
    Row row;
    QString number, member;
    // Read once under the lock: ReopenBills empties bkkd_jzdbh, and from then on the settlement's
    // number finds none of them.
    QStringList bills;
    Rows lines;

    bool IsReturn() const { return row.Int("bkjz_djlx") == barCounterReturn; }
};

Row StillThere(const std::optional<Row> &settlement, const QString &number, std::optional<qint64> id)
{
    if (!settlement || (id && settlement->Id() != *id))
        throw Error("结账单[" + number + "]已经被其他操作员反结账或删除！");
    return *settlement;
}

const QString repaidSum =
    "select coalesce(sum(hyfkmx_fkje + hyfkmx_mdje), 0) as repaid from c_hyfkmx where hyfkmx_jzdbh = $1";

void RefuseRepaid(const QString &number, const Rows &sum)
{
    if (const Money repaid = sum.front().Amount("repaid"); repaid != Money{})
        throw Error("结账单[" + number + "]的挂账已经回款" + repaid.Text() + "元，不能进行反结账或删除！");
}

HeldSettlement Hold(Transaction &change, const QString &number, std::optional<qint64> id)
{
    const QString itsBills = "select bkkd_bh from c_bkkd where bkkd_jzdbh = $1 and bkkd_sfzd = 0 ";
    // Locks the bills in the order of their numbers, so that two stations after the same bills
    // wait for each other instead of deadlocking.
    const LaterRows bills = change.QueryLater(itsBills + "order by bkkd_bh for update", number);
    const LaterRows settlement = change.QueryLater("select * from c_bkjz where bkjz_bh = $1 for update", number);
    const LaterRows repaid = change.QueryLater(repaidSum, number);
    // The price from before the card stands in bkkdmx_kqdj when there is one; under the alias it
    // reaches RestoreFullPrices as the price to put back.
    const Rows lines = change.Query(
        "select id, bkkdmx_cpbh, coalesce(bkkdmx_kqdj, bkkdmx_cpdj) as bkkdmx_cpdj, bkkdmx_cpsl, bkkdmx_cpywzt, "
        "bkkdmx_hykkclx, bkkdmx_hykkcsl from c_bkkdmx where bkkdmx_bh in (" +
            itsBills + ")",
        number);
    const Row row = StillThere(FirstOf(*settlement), number, id);
    RefuseRepaid(number, *repaid);
    return {row, number, row.Trimmed("bkjz_hybh"), TextsOf(*bills, "bkkd_bh"), lines};
}

// False when he was deleted since.
bool TakeBackFromMember(Transaction &change, const HeldSettlement &held)
{
    const Row &row = held.row;
    // The signs are those of the undo: with bkjz_yjje 10, bkjz_ssje 80 and bkjz_cskcje 5 the
    // member's spending changes by -95, while a bkjz_czkfk of 50 goes back to his balance. A
    // return leaves the balance as it is.
    const auto after = MemberAccount(change).Change(
        held.member, {.balance = held.IsReturn() ? Money{} : row.Amount("bkjz_czkfk"),
                      .spending = -row.Amount("bkjz_yjje") - row.Amount("bkjz_ssje") - row.Amount("bkjz_cskcje"),
                      .points = -row.Quantity("bkjz_hybcjf"),
                      .own = row.Amount("bkjz_czksf")});
    const bool headOfficeKnows = row.Flag("bkjz_fdzt");
    if (after && headOfficeKnows) HeadOffice::Owe(change, held.member, -row.Quantity("bkjz_hybcjf"));
    return after.has_value();
}

void RestoreCountCards(Transaction &change, const HeldSettlement &held)
{
    // Adds up by kind of card and dish: lines of 1 and 2 of one dish on the same kind become one
    // use of 3. Lines that no card covered are left out.
    std::map<CoveredBy, Quantities> used;
    for (const Row &line : held.lines) {
        const auto card = CoveredBy(line.Int("bkkdmx_hykkclx"));
        const Quantity count = line.Quantity("bkkdmx_hykkcsl");
        if (card > CoveredBy::None && count > Quantity{}) used[card][line.Text("bkkdmx_cpbh")] += count;
    }
    std::vector<PackageUse> uses;
    for (const auto &[card, dishes] : used)
        for (const auto &[dish, count] : dishes) uses.push_back({dish, card == CoveredBy::Time, count});
    Packages::RestoreCountCards(change, held.member, uses);
}

// What a sale used comes back at its cost, what a return brought goes out again.
void TakeBackStock(Transaction &change, const HeldSettlement &held)
{
    // Sums the stock documents of this settlement by place, so it has to run before RemoveRecords
    // deletes them.
    const Rows moved = change.Query(
        "select djmx_ckbh, djmx_spbh, sum(djmx_zsl) as quantity, "
        "sum(djmx_cb * djmx_zsl) as value from s_djxx join s_djmx on djmx_bh = djxx_bh "
        "where djxx_jzdbh = $1 and djxx_lx = $2 group by 1, 2",
        held.number, int(held.IsReturn() ? StockDocumentType::SalesReturn : StockDocumentType::Consumption));
    const auto placeOf = [](const Row &line) { return StockPlace{line.Text("djmx_ckbh"), line.Text("djmx_spbh")}; };
    StockBalances::Places places;
    // The average cost of what moved: 2 at 3.00 and 1 at 6.00 are worth 12.00, so 4.00 each.
    for (const Row &line : moved) places[placeOf(line)] = line.Amount("value").DividedBy(line.Quantity("quantity"));
    StockBalances stock(change, places);
    for (const Row &line : moved) {
        if (held.IsReturn()) stock.Issue(placeOf(line), line.Quantity("quantity"));
        else stock.Receive(placeOf(line), line.Quantity("quantity"), line.Amount("value"));
    }
    stock.Save();
}

void RemoveRecords(Transaction &change, const HeldSettlement &held)
{
    // PostgreSQL runs the deleting parts of a with clause even when the main delete doesn't read
    // them, so documents, their lines and the settlement go in one statement.
    change.ExecuteLater(
        "with documents as (delete from s_djxx where djxx_jzdbh = $1 returning djxx_bh), "
        "lines as (delete from s_djmx using documents where djmx_bh = djxx_bh) delete from c_bkjz where bkjz_bh = $1",
        held.number);
}

// Those from before the member's card. A gift stays one.
void RestoreFullPrices(Transaction &change, const Rows &lines)
{
    QJsonArray restored;
    for (const Row &row : lines) {
        const SettlementLine line{.quantity = row.Quantity("bkkdmx_cpsl"),
                                  .kind = LineKind(row.Int("bkkdmx_cpywzt")),
                                  .price = row.Amount("bkkdmx_cpdj")};
        // A gift gets its price back but an amount of 0, so that the reopened bill doesn't charge
        // for it.
        restored << QJsonObject{
            {"id", row.Id()}, {"price", Json(line.price)}, {"amount", Json(line.IsGift() ? Money{} : line.Gross())}};
    }
    // Clears bkkdmx_kqdj too: the full price is in bkkdmx_cpdj again, and a later Hold must not
    // prefer an old one.
    change.ExecuteLater(
        "update c_bkkdmx set bkkdmx_cpdj = line.price, bkkdmx_kqdj = null, bkkdmx_cpdzl = 1, "
        "bkkdmx_cpdzdj = line.price, bkkdmx_cpzje = line.amount, bkkdmx_hykkclx = 0, bkkdmx_hykkcsl = 0, "
        "bkkdmx_hykkcje = 0 from json_to_recordset($1) line (id bigint, price numeric, amount numeric) "
        "where c_bkkdmx.id = line.id",
        restored);
}

void ReopenBills(Transaction &change, const QStringList &bills)
{
    change.ExecuteLater(
        "with bills as (update c_bkkd set bkkd_sfzd = 1, bkkd_ldsj = '', bkkd_hybh = '', bkkd_jzdbh = '', "
        "bkkd_jzczy = '', bkkd_sybz = '', bkkd_jzsj = '', bkkd_fwf = 0, bkkd_fwfdzl = 1, "
        "bkkd_zdxfbzje = 0, bkkd_zdxfbzdzl = 1, bkkd_sfje = 0, bkkd_yhje = 0 where bkkd_bh = any($1::citext[]) "
        "returning bkkd_ctbh) update c_ctxx set ctxx_ctzt = $2 from bills where ctxx_bh = bkkd_ctbh",
        bills, int(TableState::Occupied));
}

} // namespace

Row RequireSettlement(Sql &sql, const QString &number, std::optional<qint64> id)
{
    // Takes no lock, so the answer can be out of date at once; Hold tests again within the
    // transaction.
    return StillThere(sql.First("select * from c_bkjz where bkjz_bh = $1", number), number, id);
}

void RefuseRepaid(Sql &sql, const QString &number) { RefuseRepaid(number, sql.Query(repaidSum, number)); }

QStringList RequireFreeTables(Sql &sql, const QString &number)
{
    QStringList names;
    for (const Row &bill : sql.Query(
             "select bkkd_zctmc, ctxx_ctzt, ctxx_sfpt, exists (select from c_bkkd other where other.bkkd_sfzd = 1 and "
             "other.bkkd_zctmc = bill.bkkd_zctmc) as taken "
             "from c_bkkd bill left join c_ctxx on ctxx_bh = bkkd_ctbh where bkkd_jzdbh = $1 order by bill.id",
             number)) {
        const QString name = bill.Trimmed("bkkd_zctmc");
        // A table that is no longer in c_ctxx comes as null from the left join and counts as
        // disabled.
        const auto state = bill.IsNull("ctxx_ctzt") ? TableState::Disabled : TableState(bill.Int("ctxx_ctzt"));
        const bool canReturn = state == TableState::Free || state == TableState::Dirty; // its guests have just left it
        // Tested first: an open bill under the same table name refuses even a table with ctxx_sfpt
        // set, which the next test lets through in whatever state.
        if (bill.Flag("taken")) throw Error("当前结账单中的餐台[" + name + "]处于占用状态。不能进行反结账！");
        if (!canReturn && !bill.Flag("ctxx_sfpt"))
            throw Error("当前结账单中的餐台[" + name + "]处于不可供状态。不能进行反结账！");
        names << name;
    }
    return names;
}

void ReopenSettlement(Transaction &change, const QString &number, qint64 id)
{
    // Tables are locked before the bills, in the order of their codes, so that their state can't
    // change between RequireFreeTables and ReopenBills.
    change.ExecuteLater(
        "select ctxx_bh from c_ctxx where ctxx_bh in (select bkkd_ctbh from c_bkkd where bkkd_jzdbh = $1) "
        "order by ctxx_bh for update",
        number);
    const HeldSettlement held = Hold(change, number, id);
    RequireFreeTables(change, number);
    // A deleted member matters only if something was taken from his card; otherwise there is
    // nothing to give back and the undo goes on.
    const bool usedCard = held.row.Amount("bkjz_czkfk") != Money{} ||
                          std::ranges::any_of(held.lines, [](const Row &line) { return line.Int("bkkdmx_hykkclx"); });
    if (!TakeBackFromMember(change, held) && usedCard) // the guests would pay a second time
        throw Error("会员已经被删除，从卡上扣除的金额和次数无法退回，不能进行反结账！");
    RestoreCountCards(change, held);
    RestoreFullPrices(change, held.lines);
    ReopenBills(change, held.bills);
    PayMoneyBack(change, {number}, "反结账");
    RemoveRecords(change, held);
}

void EraseSettlement(Transaction &change, const QString &number, std::optional<qint64> id)
{
    const HeldSettlement held = Hold(change, number, id);
    // The result is ignored: deleting goes ahead without the member, since no guest has to pay
    // again.
    TakeBackFromMember(change, held);
    if (!held.IsReturn()) RestoreCountCards(change, held);
    TakeBackStock(change, held);
    change.ExecuteLater("with goods as (delete from c_bkkdwl where bkkdwl_bh = any($1::citext[])), "
                        "parts as (delete from c_bkkdtc where bkkdtc_bh = any($1)), lines as (delete from c_bkkdmx "
                        "where bkkdmx_bh = any($1)) delete from c_bkkd where bkkd_bh = any($1)",
                        held.bills);
    PayMoneyBack(change, held.bills + QStringList{number}, "删除账单");
    RemoveRecords(change, held);
}
