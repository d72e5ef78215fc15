#include "rules/receipts/bill_lines.h"

#include "core/system_log.h"
#include "rules/ordering/order_line.h"
#include "rules/settlement/settlement_loader.h"

namespace {

QString IsGoneText(const QString &number) { return "账单[" + number + "]已经不存在，不能打印！"; }

const QString dishesOf =
    "select c_bkkdmx.*, bkkd_zctmc, cpxl_mc, cpdl_mc from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh "
    "left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpdl on cpdl_bh = cpxl_ssdlbh where bkkd_jzdbh = $1 "
    "order by c_bkkd.id, c_bkkdmx.id";
const QString billsOf = "select * from c_bkkd where bkkd_jzdbh = $1 order by id";

ReceiptLine DishLine(const Row &row)
{
    ReceiptLine line = ReceiptLine::OfDish(row);
    line.table = row.Trimmed("bkkd_zctmc");
    return line;
}

ReceiptLine AddedLine(const QString &name, Money price, Rate rate, const Row &bill)
{
    ReceiptLine line{.name = name,
                     .unit = "项",
                     .price = price,
                     .discountedPrice = price.Times(rate),
                     .rate = rate,
                     .quantity = Quantity::Whole(1),
                     .smallCategory = addedByHouse,
                     .bigCategory = addedByHouse,
                     .smallCategoryCode = "*",
                     .bigCategoryCode = "*",
                     .table = bill.Trimmed("bkkd_zctmc"),
                     .orderedAt = bill.Trimmed("bkkd_jdsj"),
                     .isAdded = true};
    line.Reckon();
    return line;
}

void AddFeesOn(const Rows &bills, std::vector<ReceiptLine> &lines)
{
    const auto add = [&](const char *name, const char *price, const char *rate) {
        for (const Row &bill : bills)
            if (bill.Amount(price) != Money{})
                lines.push_back(AddedLine(name, bill.Amount(price), bill.Rate(rate), bill));
    };
    add("服务费用", "bkkd_fwf", "bkkd_fwfdzl");
    add("最低消费差额", "bkkd_zdxfbzje", "bkkd_zdxfbzdzl");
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
    return QString("select string_agg(btrim(ygxx_mc::text), ',' order by id) from c_ygxx "
                   "where id in (select unnest(bkkd_fwyid) from c_bkkd where %1 = any($1::citext[]))")
        .arg(kind == BillKind::Open ? "bkkd_bh" : "bkkd_jzdbh");
}

std::vector<ReceiptLine> SettledLines(Database &db, const QString &settlement, const DetailSetting &setting)
{
    const LaterRows dishes = db.QueryLater(dishesOf, settlement), bills = db.QueryLater(billsOf, settlement);
    std::vector<ReceiptLine> lines;
    for (const Row &row : *dishes) {
        ReceiptLine line = DishLine(row);
        const bool isGift = LineKind(row.Int("bkkdmx_cpywzt")) == LineKind::Gift;
        line.mark = setting.MarkOf(isGift, line.quantity);
        if (isGift) line.discountedPrice = {};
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
