/*
 * Stores a paid settlement in one transaction. The tables and open bills are locked first, then
 * bills, lines and ways of payment are read again and compared with what the till has loaded. Only
 * when they agree are the member's account, the settlement record, count cards, documents, bills,
 * lines, tables and log written from the Settlement in memory. A refusal leaves as an Error before
 * the final Commit. Some refusals also correct the Settlement on the way, so that the operator
 * goes on with the present ways of payment or the present balance.
 */
#include "rules/settlement/settlement_commit.h"

#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/station_settings.h"
#include "core/system_log.h"
#include "rules/front_profile.h"
#include "rules/settlement/consumption_documents.h"
#include "rules/settlement/settlement_record.h"
#include "rules/settlement/waiver_authorisation.h"
#include "rules/tables/table_state.h"

#include <algorithm>

namespace {

// One value for each bill, in the order of the bills and with duplicates: two bills on one table
// give that table twice. The any(...) conditions that the lists are used in don't mind.
template <class Value> QStringList Each(const std::vector<SettlementBill> &bills, Value value)
{
    QStringList values;
    for (const SettlementBill &bill : bills) values << value(bill);
    return values;
}

QStringList Numbers(const Settlement &settlement)
{
    return Each(settlement.Bills(), [](const auto &bill) { return bill.number; });
}
QStringList Tables(const Settlement &settlement)
{
    return Each(settlement.Bills(), [](const auto &bill) { return bill.table; });
}

// The state of the database once the locks are held. MustBeAsLoaded compares the first two parts
// with the settlement, WaysMustBeOffered the third.
struct PresentBills {
    Rows open;
    Row lines; // how many, how many of them are those that were loaded, and what they cost
    PaymentWays ways;
};

// Until the end nobody opens, cancels or moves a bill on the tables, and nobody orders on the bills.
PresentBills LockBills(Transaction &change, const Settlement &settlement)
{
    // Make-up and service fee lines have the id -1 and no row in c_bkkdmx yet, so only ordered
    // lines can be looked for.
    QStringList ids;
    for (const SettlementLine &line : settlement.Lines())
        if (line.origin == SettlementLine::Ordered) ids << QString::number(line.id);
    // The select has no columns because only its row locks are wanted. Tables are locked before
    // bills, and both sorted by their number: two tills that settle the same group then wait for
    // each other instead of blocking each other for good.
    change.ExecuteLater("select from c_ctxx where ctxx_bh = any($1::citext[]) order by ctxx_bh for update",
                        Tables(settlement));
    // Besides the loaded bills this finds open ones that have joined the group since. An empty
    // master number becomes null and matches nothing; otherwise a single bill would bring in all
    // others without a master. There must be at least one bill, for front().
    const LaterRows open = change.QueryLater(
        "select bkkd_bh, bkkd_ctbh, bkkd_zdbh, bkkd_yjje from c_bkkd where bkkd_sfzd = 1 "
        "and (bkkd_bh = any($1::citext[]) or bkkd_zdbh = nullif($2::citext, '')) order by bkkd_bh for update",
        Numbers(settlement), settlement.Bills().front().master);
    // An aggregate without grouping gives exactly one row, even for bills without lines, so
    // front() below has something to read.
    const LaterRows lines = change.QueryLater(
        "select count(*) as count, count(*) filter (where id = any($2::bigint[])) as known, "
        "sum(bkkdmx_cpzje) as consumption from c_bkkdmx where bkkdmx_bh = any($1::citext[])",
        Numbers(settlement), ids);
    const PaymentWays ways = PaymentMethods::Offered(change, PaymentScope::Settlement);
    return {*open, lines->front(), ways};
}

// The order of the two lists doesn't matter: the loader sorts by id, the locking query by bill
// number. The equal size rules out bills that came in addition. The prepaid amount is compared
// too, as a deposit may have been taken or returned since loading.
bool IsAsLoaded(const std::vector<SettlementBill> &bills, const Rows &now)
{
    const auto isSame = [](const SettlementBill &bill, const Row &row) {
        return row.Trimmed("bkkd_bh") == bill.number && row.Trimmed("bkkd_ctbh") == bill.table &&
               row.Trimmed("bkkd_zdbh") == bill.master && row.Amount("bkkd_yjje") == bill.prepaid;
    };
    return now.size() == bills.size() && std::all_of(bills.begin(), bills.end(), [&](const SettlementBill &bill) {
               return std::any_of(now.begin(), now.end(), [&](const Row &row) { return isSame(bill, row); });
           });
}

// After a lost connection the table locks were gone for a while.
bool HasSameLines(const Settlement &settlement, const Row &now)
{
    // Three figures are needed. If one of three loaded lines was replaced by a new one, count is
    // still 3 but known is 2. If a line was added, count is 4. If a quantity or price was changed,
    // both counts agree and only the consumption differs.
    const auto loaded = std::ranges::count(settlement.Lines(), SettlementLine::Ordered, &SettlementLine::origin);
    Money consumption;
    for (const SettlementBill &bill : settlement.Bills()) consumption += bill.consumption;
    return now.Id("count") == loaded && now.Id("known") == loaded && now.Amount("consumption") == consumption;
}

void MustBeAsLoaded(const Settlement &settlement, const PresentBills &now)
{
    // Fewer open bills than loaded means that some were closed. This is asked first so that the
    // operator gets the more exact message; additional, moved or changed bills end in the second
    // one.
    if (now.open.size() < settlement.Bills().size())
        throw StaleBills("账单已经被其他操作员结账或取消，本次结账没有入账！");
    if (!IsAsLoaded(settlement.Bills(), now.open) || !HasSameLines(settlement, now.lines))
        throw StaleBills("账单内容已经被其他操作员更改，本次结账没有入账。请核对后重新结账！");
}

// What was paid in other ways stays.
void WaysMustBeOffered(Settlement &settlement, const PaymentWays &offered)
{
    // The settlement gets the present ways before anything is thrown, so that after a refusal the
    // operator chooses among those.
    const PaymentWays shown = std::exchange(settlement.ways, offered);
    const auto paid = [&](Tender tender) { return settlement.Paid(tender).amount; };
    QStringList withdrawn;
    // The amounts are read afresh from the settlement in each round. Emptying the payment of a
    // withdrawn way is what lets the search go on to the next one and finally end.
    while (const auto way = WithdrawnWay(shown, offered, paid)) {
        withdrawn << way->name;
        settlement.Pay(way->tender, {});
    }
    if (!withdrawn.isEmpty())
        throw Error("付款方式[" + withdrawn.join("、") + "]已经被停用或更改，本次结账没有入账。请重新选择付款方式！");
}

// Must come before the settlement record, which takes the account state returned here. Spending
// counts the deposit, the amount due and what cards covered: with 50 deposit, 80 due and 20
// covered it grows by 150, while the balance falls only by the part paid from stored value, say
// 30.
AccountState BookOnMember(Transaction &change, Settlement &settlement, const QString &time)
{
    const SettlementSums &sums = settlement.Sums();
    const QString member = settlement.Member().number;
    const bool usesCard = settlement.Paid(Tender::StoredValue).amount > Money{} || sums.covered > Money{} ||
                          sums.charged > Money{};
    const auto after = MemberAccount(change).Change(member, {.balance = -settlement.Paid(Tender::StoredValue).amount,
                                                             .spending = sums.deposit + sums.due + sums.covered,
                                                             .points = sums.points,
                                                             .lastSpent = time,
                                                             .usesCard = usesCard});
    if (after) return *after;
    // No account state came back, so the change was refused. Whether the member still exists tells
    // the two reasons apart: gone, or too little balance. In the second case the settlement takes
    // over the balance just read.
    const auto row = change.First("select m_knje from c_hygl where m_bh = $1", member);
    if (!row) throw Error("该会员已经不存在，请重新选择！");
    settlement.SetBalance(row->Amount("m_knje"));
    throw Error(BalanceIsShort(row->Amount("m_knje")));
}

// The unlimited kinds cover lines as well but have nothing to count down, so they are left out.
// For a time card the quantity is in minutes, for a count card in portions.
void DeductCards(Transaction &change, const Settlement &settlement)
{
    std::vector<PackageUse> uses;
    for (const SettlementLine &line : settlement.Lines())
        if ((line.coveredBy == CoveredBy::Count || line.coveredBy == CoveredBy::Time) &&
            line.coveredQuantity > Quantity{})
            uses.push_back({line.dish, line.coveredBy == CoveredBy::Time, line.coveredQuantity});
    Packages::DeductCountCards(change, settlement.Member().number, std::move(uses));
}

void CloseBills(Transaction &change, const Settlement &settlement, const QString &time, const QString &cashier)
{
    QJsonArray bills;
    for (const SettlementBill &bill : settlement.Bills()) {
        // Both start as empty lines. A bill without a service fee or make-up line is therefore
        // written with an empty amount and the rate 1, not with values of the bill before it.
        SettlementLine fee, makeUp;
        for (const SettlementLine &line : settlement.Lines())
            if (line.bill == bill.number && line.origin != SettlementLine::Ordered)
                (line.origin == SettlementLine::ServiceFee ? fee : makeUp) = line;
        bills << QJsonObject{{"bkkd_bh", bill.number},
                             {"bkkd_fwf", Json(fee.price)},
                             {"bkkd_fwfdzl", Json(fee.rate)},
                             {"bkkd_zdxfbzje", Json(makeUp.price)},
                             {"bkkd_zdxfbzdzl", Json(makeUp.rate)}};
    }
    // One statement closes all bills: the JSON array becomes rows with the column types of c_bkkd,
    // joined by bill number. Only fee and make-up differ from bill to bill; time, note, cashier,
    // settlement number and member are the same on all. Setting bkkd_sfzd to 0 is what LeaveTables
    // later relies on.
    change.ExecuteLater(
        "update c_bkkd set bkkd_sfzd = 0, bkkd_jzbz = 3, bkkd_ldsj = $2, bkkd_jzsj = $2, bkkd_sybz = $3, "
        "bkkd_jzczy = $4, bkkd_jzdbh = $5, bkkd_hybh = $6, bkkd_fwf = bill.bkkd_fwf, bkkd_fwfdzl = bill.bkkd_fwfdzl, "
        "bkkd_zdxfbzje = bill.bkkd_zdxfbzje, bkkd_zdxfbzdzl = bill.bkkd_zdxfbzdzl "
        "from json_populate_recordset(null::c_bkkd, $1) bill where c_bkkd.bkkd_bh = bill.bkkd_bh",
        bills, time, settlement.note.trimmed(), cashier, settlement.number, settlement.Member().number);
}

void SaveLines(Transaction &change, const Settlement &settlement)
{
    QJsonArray lines;
    for (const SettlementLine &line : settlement.Lines()) {
        if (line.origin != SettlementLine::Ordered) continue;
        lines << QJsonObject{{"id", line.id},
                             {"price", Json(line.price)},
                             {"own", Json(line.PriceWithoutCard())},
                             {"lowest_rate", Json(line.lowestRate)},
                             {"rate", Json(line.rate)},
                             {"discounted", Json(line.finalPrice)},
                             {"amount", Json(line.amount)},
                             {"kind", int(line.coveredBy)},
                             {"count", Json(line.coveredQuantity)},
                             {"covered", Json(line.coveredAmount)}};
    }
    // On the right-hand side of an update the columns still have their old values, so bkkdmx_cpdj
    // there is the price before this settlement. A line at 38 whose own price is now 30 gets 38 as
    // first price; one already stored is kept. If the card makes it 25, bkkdmx_kqdj becomes 30;
    // without a change by the card it is null.
    change.ExecuteLater(
        "update c_bkkdmx set bkkdmx_scdj = coalesce(bkkdmx_scdj, nullif(bkkdmx_cpdj, line.own)), "
        "bkkdmx_dzxx = line.lowest_rate, bkkdmx_kqdj = nullif(line.own, line.price), bkkdmx_cpdj = line.price, "
        "bkkdmx_cpdzl = line.rate, bkkdmx_cpdzdj = line.discounted, bkkdmx_cpzje = line.amount, "
        "bkkdmx_hykkclx = line.kind, bkkdmx_hykkcsl = line.count, bkkdmx_hykkcje = line.covered "
        "from json_to_recordset($1) line (id bigint, price numeric, own numeric, lowest_rate numeric, rate numeric, "
        "discounted numeric, amount numeric, kind integer, count numeric, covered numeric) where c_bkkdmx.id = line.id",
        lines);
}

void LogLowerPrices(Transaction &change, const Settlement &settlement)
{
    // The price without the card is compared, so a cheaper member price isn't logged as an
    // operator's change. Returns are left out because they only follow the line that they return.
    for (const SettlementLine &line : settlement.Lines())
        if (line.priceBefore && line.PriceWithoutCard() < *line.priceBefore && !line.IsReturn())
            LogChange(change, "修改单价",
                      "餐台：" + line.tableName + "，项目：" + line.name + "×" + line.quantity.Shortest() +
                          "，结账单号：" + settlement.number,
                      {{"单价", *line.priceBefore, line.PriceWithoutCard()}}, "前台结账");
}

// A list with another sum, or a card that isn't the guest's, stands out there.
void LogSettlement(Transaction &change, const Settlement &settlement)
{
    const SettlementMember &member = settlement.Member();
    const SettlementSums &sums = settlement.Sums();
    QString text = "结账餐台：" + settlement.TableNames() + "结账单号：" + settlement.number + "，应收：" +
                   sums.due.Text() + "元";
    const Money vouchers = settlement.vouchersHanded ? settlement.vouchersHanded->amount : Money{};
    // How much is cut stands in a file of this till, which a cashier may have edited. Less than a yuan is usual.
    const Money cut = sums.roundOff >= Money::Whole(1) ? sums.roundOff : Money{};
    // Amounts of zero aren't mentioned. A cut of 0.80 has become zero above and is left out with
    // them, one of 1.00 is written.
    for (const auto &[name, amount] :
         {std::pair("抹零", cut), {"挂账", sums.charged}, {"计次计时卡抵扣", sums.covered}, {"发放赠券", vouchers}})
        if (amount != Money{}) text += QString("，") + name + "：" + amount.Text() + "元";
    if (!member.IsWalkIn()) text += "，会员：[" + member.card + "]" + member.name;
    WriteSystemLog(change, "宾客结账", text, "前台结账");
}

// Must run after CloseBills: only then do the bills of this settlement no longer count as open. A
// table on which another bill is still open keeps its state.
void LeaveTables(Transaction &change, const Settlement &settlement, bool dirty)
{
    change.ExecuteLater("update c_ctxx set ctxx_ctzt = $2 where ctxx_bh = any($1::citext[]) "
                        "and not exists (select 1 from c_bkkd where bkkd_ctbh = ctxx_bh and bkkd_sfzd = 1)",
                        Tables(settlement), int(dirty ? TableState::Dirty : TableState::Free));
}

} // namespace

void SettlementCommit::Commit(Settlement &settlement) const
{
    // This needs no database, so an unpaid settlement is refused before any lock is taken.
    if (!settlement.IsPaid()) throw Error(ThisFront().shortPaymentText);
    // Taken once, so that account, record, documents and bills all have the same time.
    const QString time = MinuteText();
    const bool leavesDirty = PrinterIni::leavesTableDirty.In(dm_.printer);
    Transaction change(dm_.db);
    const PresentBills now = LockBills(change, settlement);
    MustBeAsLoaded(settlement, now);
    WaysMustBeOffered(settlement, now.ways);
    const AccountState member = BookOnMember(change, settlement, time);
    InsertSettlementRecord(change, settlement, member, time, dm_.login);
    DeductCards(change, settlement);
    SaveConsumptionDocuments(change, settlement, time, dm_.login);
    CloseBills(change, settlement, time, dm_.login.OperatorName);
    SaveLines(change, settlement);
    LogLowerPrices(change, settlement);
    LogWaiver(change, "餐台：" + settlement.TableNames() + "，结账单号：" + settlement.number, settlement.Waived(),
              settlement.Authoriser(), "前台结账");
    LeaveTables(change, settlement, leavesDirty);
    LogSettlement(change, settlement);
    change.Commit();
}
