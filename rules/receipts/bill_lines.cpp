/*
 * Supplies what bills need before they are laid out: the settlement of an open bill or the row of
 * a settled one, the names of tables and waiters, the log entries, and the receipt lines of
 * settled dishes. A number that leads to nothing ends in an Error, so callers go on with a bill
 * that was found. SettledLines turns stored dishes into ReceiptLines and lets AddFeesOn append the
 * fees; AddFees does that last step alone, for callers that have dishes of their own.
 */
#include "rules/receipts/bill_lines.h"

#include "core/system_log.h"
#include "rules/ordering/order_line.h"
#include "rules/settlement/settlement_loader.h"

namespace {

QString IsGoneText(const QString &number) { return "账单[" + number + "]已经不存在，不能打印！"; }

// ReceiptLine::Of reads the big category's code as bkkdmx_cpdlbh, hence the alias. The left joins
// keep a dish whose category no longer exists, just without the names.
const QString dishesOf =
    "select c_bkkdmx.*, bkkd_zctmc, cpxl_mc, cpdl_mc, cpxl_ssdlbh as bkkdmx_cpdlbh "
    "from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh "
    "left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpdl on cpdl_bh = cpxl_ssdlbh where bkkd_jzdbh = $1 "
    "order by c_bkkd.id, c_bkkdmx.id";
const QString billsOf = "select * from c_bkkd where bkkd_jzdbh = $1 order by id";

// What a settled bill was charged besides its dishes.
ReceiptLine AddedLine(SettlementLine::Origin origin, Money price, Rate rate, const Row &bill)
{
    SettlementLine added = SettlementLine::Added(origin, price);
    added.Reprice(rate);
    added.tableName = bill.Trimmed("bkkd_zctmc");
    added.category = added.bigCategory = "*";
    added.categoryName = addedByHouse;
    // Of leaves the big category's name and the time of a settlement line empty, so both are
    // filled in here. Otherwise a fee gathered by big category would get a subtotal without a
    // name.
    ReceiptLine line = ReceiptLine::Of(added, "", added.quantity);
    line.bigCategory = addedByHouse;
    line.orderedAt = bill.Trimmed("bkkd_jdsj");
    return line;
}

void AddFeesOn(const Rows &bills, std::vector<ReceiptLine> &lines)
{
    const auto add = [&](SettlementLine::Origin origin, const char *price, const char *rate) {
        for (const Row &bill : bills)
            if (bill.Amount(price) != Money{})
                lines.push_back(AddedLine(origin, bill.Amount(price), bill.Rate(rate), bill));
    };
    // The fees of all bills come first, then the make-ups of all bills. A bill whose amount is
    // zero adds no line.
    add(SettlementLine::ServiceFee, "bkkd_fwf", "bkkd_fwfdzl");
    add(SettlementLine::MakeUp, "bkkd_zdxfbzje", "bkkd_zdxfbzdzl");
}

} // namespace

Row RequireBill(const std::optional<Row> &found, const QString &number)
{
    if (!found) throw Error(IsGoneText(number));
    return *found;
}

Settlement RequireOpenBill(tdm &dm, const QString &number)
{
    auto settlement = SettlementLoader(dm).Load(number);
    if (!settlement) throw Error(IsGoneText(number));
    return *std::move(settlement);
}

void LogList(const Settlement &settlement)
{
    WriteSystemLog("打印消费清单",
                   "餐台：" + settlement.TableNames() + "，应收：" + settlement.Sums().due.Text() + "元", "前台结账");
}

void LogCopy(Database &db, const QString &settlement)
{
    // A settlement that isn't found leaves no entry and raises no error.
    if (const auto bill = db.First("select bkjz_ctmclb, bkjz_ssje + bkjz_yjje as paid from c_bkjz where bkjz_bh = $1",
                                   settlement))
        WriteSystemLog("补打账单",
                       "结账单：" + settlement + "，餐台：" + bill->Trimmed("bkjz_ctmclb") + "，实收：" +
                           bill->Amount("paid").Text() + "元",
                       "账单管理");
}

QString NamesWithCodes(const Settlement &settlement)
{
    QStringList names;
    for (const SettlementBill &bill : settlement.Bills()) names << '[' + bill.table + "]|" + bill.tableName;
    return names.join(',');
}

QString WaitersOf(Database &db, BillKind kind, const QStringList &numbers)
{
    return db.Value(WaitersQuery(kind), numbers);
}

QString WaitersQuery(BillKind kind)
{
    // The ids are matched with "in", so a waiter who served several of the bills is named once. $1
    // has to be an array, even for a single number.
    return QString("select string_agg(btrim(ygxx_mc::text), ',' order by id) from c_ygxx "
                   "where id in (select unnest(bkkd_fwyid) from c_bkkd where %1 = any($1::citext[]))")
        .arg(kind == BillKind::Open ? "bkkd_bh" : "bkkd_jzdbh");
}

std::vector<ReceiptLine> SettledLines(Database &db, const QString &settlement, const DetailSetting &setting)
{
    const LaterRows dishes = db.QueryLater(dishesOf, settlement), bills = db.QueryLater(billsOf, settlement);
    std::vector<ReceiptLine> lines;
    for (const Row &row : *dishes) {
        // Of has already reckoned with the stored price and quantity, so Reckon runs again after
        // the changes. A gift at 20.00, quantity 1, then has a discounted amount of 0 and a saving
        // of 20.00.
        const auto kind = LineKind(row.Int("bkkdmx_cpywzt"));
        ReceiptLine line = ReceiptLine::Of(row, setting.MarkOf(kind));
        if (kind == LineKind::Gift) line.discountedPrice = {};
        if (!setting.foodback) line.quantity = row.Quantity("bkkdmx_cphcsl");
        line.Reckon();
        lines.push_back(line);
    }
    AddFeesOn(*bills, lines);
    return lines;
}

void AddFees(Database &db, const QString &settlement, std::vector<ReceiptLine> &lines)
{
    AddFeesOn(db.Query(billsOf, settlement), lines);
}
