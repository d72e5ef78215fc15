#include "rules/receipts/bill_lines.h"

#include "rules/ordering/order_line.h"

namespace {

Rows DishesOf(Database &db, const char *whichBills, const QString &number)
{
    return db.Query(QString("select c_bkkdmx.*, bkkd_zctmc, cpxl_mc, cpdl_mc from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh "
                            "left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpdl on cpdl_bh = cpxl_ssdlbh where %1 = $1 "
                            "order by c_bkkd.id, c_bkkdmx.id")
                        .arg(whichBills),
                    number);
}

ReceiptLine DishLine(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {.name = text("bkkdmx_cpmc"),
            .unit = text("bkkdmx_cpdw"),
            .price = row.Amount("bkkdmx_cpdj"),
            .discountedPrice = row.Amount("bkkdmx_cpdzdj"),
            .rate = row.Amount("bkkdmx_cpdzl"),
            .quantity = row.Amount("bkkdmx_cpsl"),
            .smallCategory = text("cpxl_mc"),
            .bigCategory = text("cpdl_mc"),
            .table = text("bkkd_zctmc"),
            .orderedAt = text("bkkdmx_kssj")};
}

ReceiptLine AddedLine(const QString &name, Money price, Money rate, const QString &table)
{
    return {.name = name,
            .unit = "项",
            .price = price,
            .discountedPrice = price.Times(rate),
            .rate = rate,
            .quantity = Money::Whole(1),
            .smallCategory = addedByHouse,
            .bigCategory = addedByHouse,
            .table = table,
            .isAdded = true};
}

void Reckon(std::vector<ReceiptLine> &lines)
{
    for (ReceiptLine &line : lines) {
        line.amount = line.price.Times(line.quantity);
        line.discountedAmount = line.discountedPrice.Times(line.quantity);
        line.saving = (line.price - line.discountedPrice).Times(line.quantity);
    }
}

} // namespace

Row RequireBill(const std::optional<Row> &found, const QString &number)
{
    if (!found) throw Error("账单[" + number + "]已经不存在，不能打印！");
    return *found;
}

QString WaitersOf(Database &db, BillKind kind, const QStringList &numbers)
{
    return db.Value(QString("select string_agg(btrim(ygxx_mc::text), ',' order by id) from c_ygxx where ygxx_bh in (select "
                            "btrim(unnest(string_to_array(bkkd_fwy::text, ',')))::citext from c_bkkd where %1 = any($1::citext[]))")
                        .arg(kind == BillKind::Open ? "bkkd_bh" : "bkkd_jzdbh"),
                    numbers);
}

std::vector<ReceiptLine> OpenBillLines(Database &db, const QString &bill)
{
    std::vector<ReceiptLine> lines;
    for (const Row &row : DishesOf(db, "bkkd_bh", bill)) lines.push_back(DishLine(row));
    Reckon(lines);
    return lines;
}

std::vector<ReceiptLine> SettledLines(Database &db, const QString &settlement, const DetailSetting &setting)
{
    std::vector<ReceiptLine> lines;
    for (const Row &row : DishesOf(db, "bkkd_jzdbh", settlement)) {
        ReceiptLine line = DishLine(row);
        line.mark = setting.MarkOf(LineKind(row.Int("bkkdmx_cpywzt")) == LineKind::Gift, line.quantity);
        if (!setting.foodback) line.quantity = row.Amount("bkkdmx_cphcsl");
        lines.push_back(line);
    }

    const Rows bills = db.Query("select * from c_bkkd where bkkd_jzdbh = $1 order by id", settlement);
    const auto add = [&](const char *name, const char *price, const char *rate) {
        for (const Row &bill : bills)
            if (bill.Amount(price) != Money{})
                lines.push_back(AddedLine(name, bill.Amount(price), bill.Amount(rate), bill.Trimmed("bkkd_zctmc")));
    };
    add("服务费用", "bkkd_fwf", "bkkd_fwfdzl");
    add("最低消费差额", "bkkd_zdxfbzje", "bkkd_zdxfbzdzl");
    Reckon(lines);
    return lines;
}
