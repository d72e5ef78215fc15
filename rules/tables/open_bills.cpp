/*
 * Keeps the open bills, the rows of c_bkkd with bkkd_sfzd = 1: opens them, moves them, and changes
 * their prepayment and discount plan. Each change first makes sure that the bill is still open, as
 * another station may have settled it meanwhile. Rows are locked in the order table, then bill,
 * and FindPlace gives a bill its area and number both when it is opened and when it moves. Methods
 * that get a Transaction leave the commit to the caller; SetPrepayment and SetDiscountPlan commit
 * their own.
 */
#include "rules/tables/open_bills.h"

#include "core/document_numbers.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/setup_row.h"
#include "rules/staff/money_taken.h"
#include "rules/tables/prepayment.h"
#include "rules/tables/table_choice.h"

#include <QDateTime>

namespace {

// Takes the count of changed rows, or has_value() as 0 or 1.
void MustBeOpen(int changed)
{
    if (changed == 0) throw Error("该账单已经结账或取消，不能进行操作！");
}

// "A1+2" is bill 2 of its table, also when those before it were settled while it was registered: the next name follows
// from it.
int NumberInName(const QString &displayName, const QString &tableName)
{
    // For table "A1", "A1+2" gives 2 and "a1+3" gives 3, while "A1" itself gives 0. So does
    // anything after the plus that isn't a number.
    const QString stem = tableName + '+';
    return displayName.startsWith(stem, Qt::CaseInsensitive) ? displayName.mid(stem.size()).toInt() : 0;
}

// $1 is a displayed name and $2 a table code; either match is enough. The oldest bill is the one
// named in the refusal.
const QString billUnder =
    "select bkkd_zctmc from c_bkkd where bkkd_sfzd = 1 and (bkkd_zctmc = $1 or bkkd_ctbh = $2) order by id limit 1";

void RefuseTaken(const Rows &bill)
{
    if (!bill.empty()) throw Error("餐台[" + bill.front().Trimmed("bkkd_zctmc") + "]已经被其他操作员开台占用！");
}

// Area and number of a bill that comes to its table. The table is locked and looked at again.
void FindPlace(Transaction &change, OpenBill &bill)
{
    // The row lock makes stations that open bills on one table wait for each other, so that each
    // sees the other's number below. Only c_ctxx can be locked: PostgreSQL refuses it for the
    // optional side of a left join.
    const LaterRows tables = change.QueryLater(
        "select ctqy_bh, ctxx_mc from c_ctxx left join c_ctqy on ctqy_bh = ctxx_ctqybh where ctxx_bh = $1 "
        "for update of c_ctxx",
        bill.table);
    // No table code is given, because a shared table may well have other open bills. Only the same
    // name is refused.
    const LaterRows others = change.QueryLater(billUnder, bill.tableName.trimmed(), QString());
    // Counts on from the highest open bill: 0 and 2 give 3, and an empty table gives 0.
    const int next = change
                         .Value("select coalesce(max(bkkd_zctxlh) + 1, 0) from c_bkkd "
                                "where bkkd_ctbh = $1 and bkkd_sfzd = 1",
                                bill.table)
                         .toInt();
    if (tables->empty()) throw Error("餐台[" + bill.tableName + "]已经不存在！");
    RefuseTaken(*others);

    const Row &table = tables->front();
    bill.area = table.Trimmed("ctqy_bh");
    // With nothing open at "A1", a bill named "A1+2" still gets max(0, 2) = 2, so its number
    // agrees with its name.
    bill.sharedTableNumber = std::max(next, NumberInName(bill.tableName, table.Trimmed("ctxx_mc")));
}

} // namespace

OpenBill OpenBill::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {
        .number = text("bkkd_bh"),
        .area = text("bkkd_ctqybh"),
        .table = text("bkkd_ctbh"),
        .guests = row.Int("bkkd_bkrs"),
        .openedAt = text("bkkd_jdsj"),
        .openedBy = text("bkkd_czy"),
        .waiters = text("bkkd_fwy"),
        .groupMark = text("bkkd_sfbd").isEmpty() ? GroupMark::Alone : text("bkkd_sfbd"),
        .master = text("bkkd_zdbh"),
        .prepaid = row.Amount("bkkd_yjje"),
        .note = text("bkkd_bz"),
        .sharedTableNumber = row.Int("bkkd_zctxlh"),
        .tableName = text("bkkd_zctmc"),
        .manager = text("bkkd_yxygbh"),
        .discountPlan = text("bkkd_yhfabh"),
    };
}

std::optional<OpenBill> OpenBills::Find(const QString &number) const
{
    const auto row = db_.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1", number);
    return row ? std::optional(OpenBill::From(*row)) : std::nullopt;
}

bool OpenBills::StillOpen(const QString &number, const QString &table, const QString &displayName) const
{
    // Table and name have to match too, so a bill that was moved meanwhile counts as no longer
    // open here.
    return !db_.Query(
                   "select 1 from c_bkkd where bkkd_bh = $1 and bkkd_ctbh = $2 and bkkd_zctmc = $3 and bkkd_sfzd = 1",
                   number, table, displayName)
                .empty();
}

bool OpenBills::HasLines(const QString &number) const
{
    return !db_.Query("select 1 from c_bkkdmx where bkkdmx_bh = $1 limit 1", number).empty();
}

// Without a table code only the name is checked; with one, any open bill at that table is refused
// as well. It takes no lock, so FindPlace checks the name again.
void OpenBills::MustBeFree(Sql &sql, const QString &displayName, const QString &table)
{
    RefuseTaken(sql.Query(billUnder, displayName.trimmed(), table));
}

OpenBill OpenBills::Insert(Transaction &change, OpenBill bill, const LoginState &login) const
{
    // Comes first, as it locks the table and fills in the area and number that are stored below.
    FindPlace(change, bill);
    bill.openedBy = login.OperatorName;
    // A time the caller has set is kept.
    if (bill.openedAt.isEmpty()) bill.openedAt = MinuteText();
    // The number isn't known until a row is stored under it, so the insert runs inside the
    // callback. Group marks and prepayment aren't among the columns; BillGroups and TakePrepayment
    // write them later.
    bill.number = DocumentNumbers(change, login.OperatorCode).Store("c_bkkd", "bkkd_bh", [&](const QString &number) {
        return InsertUnlessTaken(change, "c_bkkd",
                                 {{"bkkd_bh", number},
                                  {"bkkd_ctqybh", bill.area},
                                  {"bkkd_ctbh", bill.table},
                                  {"bkkd_bkrs", bill.guests},
                                  {"bkkd_jdsj", bill.openedAt},
                                  {"bkkd_czy", bill.openedBy},
                                  {"bkkd_fwy", bill.waiters},
                                  {"bkkd_bz", bill.note},
                                  {"bkkd_zctxlh", bill.sharedTableNumber},
                                  {"bkkd_zctmc", bill.tableName},
                                  {"bkkd_yyzdbh", login.PointCode},
                                  {"bkkd_xzbmbh", login.PointDept},
                                  {"bkkd_yxygbh", bill.manager}});
    });
    change.ExecuteLater("update c_ctxx set ctxx_ctzt = $2 where ctxx_bh = $1", bill.table, int(TableState::Occupied));
    return bill;
}

OpenBill OpenBills::MoveTo(Transaction &change, const TableChoice &from, const TableChoice &to) const
{
    // Both tables are locked in the order of their codes, so that two moves in opposite directions
    // can't block each other for good.
    change.Execute("select 1 from c_ctxx where ctxx_bh in ($1, $2) order by ctxx_bh for update", from.code, to.code);
    // The name has to match as well: a bill that someone else has moved meanwhile is refused as if
    // it were closed.
    const auto row = change.First(
        "select * from c_bkkd where bkkd_bh = $1 and bkkd_zctmc = $2 and bkkd_sfzd = 1 for update", from.bill,
        from.displayName);
    MustBeOpen(row.has_value());
    OpenBill bill = OpenBill::From(*row);
    bill.table = to.code;
    bill.tableName = to.displayName;
    FindPlace(change, bill);
    // SQL takes the right-hand sides from the old row, so bkkd_htct gets the name the bill is
    // leaving, which the table's details show later. The state of both tables is worked out
    // afterwards, because it counts bills where they now stand.
    change.Execute(
        "update c_bkkd set bkkd_htct = bkkd_zctmc, bkkd_ctbh = $1, bkkd_zctmc = $2, bkkd_ctqybh = $3, bkkd_zctxlh = $4 "
        "where bkkd_bh = $5",
        bill.table, bill.tableName, bill.area, bill.sharedTableNumber, bill.number);
    // A shared table stays occupied while other guests sit there.
    change.Execute("update c_ctxx set ctxx_ctzt = (exists (select 1 from c_bkkd "
                   "where bkkd_ctbh = ctxx_bh and bkkd_sfzd = 1))::integer where ctxx_bh in ($1, $2)",
                   from.code, to.code);
    return bill;
}

// The amount is the new total for this one way of paying, not what is added. From 100 to 150 books
// 50, from 100 to 60 books -40.
void OpenBills::SetPrepayment(const OpenBill &shown, Money amount, Tender way)
{
    if (amount < Money{}) throw Error("预付金额不能为负数！"); // it would pay out what the guests then owe
    Transaction change(db_);
    const auto bill = change.First(
        "select bkkd_yjje, bkkd_zctmc from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 for update", shown.number);
    MustBeOpen(bill.has_value());
    // Compares the sum over all ways that the operator saw with the stored one, so that a
    // prepayment taken elsewhere meanwhile isn't overlooked.
    MustBeAsShown("预付金额", shown.prepaid, bill->Amount("bkkd_yjje"));
    const Money before = Prepayment::Of(change, {shown.number}).By(way);
    // What came in a way that was stopped since can still go back.
    if (amount > before && std::ranges::count(Prepayment::Offered(change), way, &PaymentWay::tender) == 0)
        throw Error("该付款方式不能用于收取押金，请重新选择！");
    TakePrepayment(change, shown.number, amount - before, way);
    if (amount < before) // a table that is cancelled next has no bill to ask about it
        LogChange(change, "退还预付", "餐台：" + bill->Trimmed("bkkd_zctmc") + "，开台单号：" + shown.number,
                  {{PaymentMethods::Names(change)[int(way)], before, amount}}, frontDeskLogModule);
    change.Commit();
}

// The amount is a difference and may be negative. The bill's sum and the money booked change in
// the same transaction, so they can't drift apart.
void OpenBills::TakePrepayment(Transaction &change, const QString &number, Money amount, Tender way)
{
    MustBeOpen(change.Execute("update c_bkkd set bkkd_yjje = bkkd_yjje + $1 where bkkd_bh = $2 and bkkd_sfzd = 1",
                              amount, number));
    BookMoney(change, {.source = MoneySource::Prepayment, .document = number, .parts = {{ShiftSum(way), amount}}});
}

void OpenBills::SetDiscountPlan(const QString &number, const SeenRow &plan)
{
    Transaction change(db_);
    // The plan is held before the bill is locked and until the commit.
    HoldSeen(change, "c_yhfa", {plan}, "优惠方案");
    // The plan is joined twice, as it was and as it will be, to have both names for the log. Left
    // joins let a bill without an earlier plan through, and only the bill's row is locked.
    const auto bill = change.First("select bkkd_zctmc, old.yhfa_mc as before, new.yhfa_mc as now from c_bkkd "
                                   "left join c_yhfa old on old.yhfa_bh = bkkd_yhfabh "
                                   "left join c_yhfa new on new.yhfa_bh = $1 "
                                   "where bkkd_bh = $2 and bkkd_sfzd = 1 for update of c_bkkd",
                                   plan.code, number);
    MustBeOpen(bill.has_value());
    change.ExecuteLater("update c_bkkd set bkkd_yhfabh = $1 where bkkd_bh = $2", plan.code, number);
    LogChange(change, "优惠预设", "餐台：" + bill->Trimmed("bkkd_zctmc") + "，开台单号：" + number,
              {{"优惠方案", bill->Text("before"), bill->Text("now")}}, frontDeskLogModule);
    change.Commit();
}

// Blanks sort before "!", so the index finds them.
void OpenBills::DropStrayLines()
{
    // The second condition decides. The first alone could also catch a number that merely starts
    // with a blank, such as " 12".
    db_.Execute("delete from c_bkkdmx where bkkdmx_bh < '!' and btrim(bkkdmx_bh::text) = ''");
}
