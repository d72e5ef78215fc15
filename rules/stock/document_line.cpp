/*
 * Makes DocumentLine values from goods rows, stored rows and typed counts, writes them back as
 * rows, and adds up their amounts. Entered is where quantity and amount are worked out from price
 * and counts; From takes both as stored. CountsIn goes the other way, from a stored line to the
 * counts that a form can show. HoldGoods belongs inside the saving transaction, before its commit.
 */
#include "rules/stock/document_line.h"

#include "core/insert_rows.h"
#include "core/made_row.h"
#include "rules/setup_row.h"
#include "rules/stock/checked_product.h"

DocumentLine DocumentLine::OfGoods(const Row &goods, Quantity quantity)
{
    // Without a unit conversion the quantity is the base count itself, so the amount is catalogue
    // price times quantity.
    const DocumentLine line{SeenRow::From(goods, "spxx_bh"), goods.Text("spxx_mc"), goods.Text("spxx_dw")};
    return line.Entered(goods.Amount("spxx_dj"), {.base = quantity}, {});
}

DocumentLine DocumentLine::From(const Row &row)
{
    // The id and the stock cost are optional because not all queries select them; they become 0
    // and no money.
    return {
        .goods = {row.Text("bh"), row.Has("goods_id") ? row.Id("goods_id") : 0},
        .name = row.Text("mc"),
        .unit = row.Text("dw"),
        .price = row.Amount("dj"),
        .quantity = row.Quantity("sl"),
        .amount = row.Amount("zje"),
        .baseQuantity = row.Quantity("jbsl"),
        .bigUnit = row.Text("ddw"),
        .bigQuantity = row.Quantity("dsl"),
        .smallUnit = row.Text("xdw"),
        .smallQuantity = row.Quantity("xsl"),
        .stockCost = row.Has("cb") ? row.Amount("cb") : Money{},
    };
}

Row DocumentLine::AsRow(qint64 id) const
{
    return MakeRow({{"id", id},
                    {"bh", goods.code},
                    {"mc", name},
                    {"dw", unit},
                    {"dj", price},
                    {"sl", quantity},
                    {"zje", amount},
                    {"jbdw", unit},
                    {"jbsl", baseQuantity},
                    {"ddw", bigUnit},
                    {"dsl", bigQuantity},
                    {"xdw", smallUnit},
                    {"xsl", smallQuantity},
                    {"cb", stockCost},
                    {"goods_id", goods.id}});
}

DocumentLine DocumentLine::Entered(Money price, const UnitCounts &counts, const UnitConversion &units) const
{
    // Starts from a fresh line, so packages that the conversion no longer has don't linger from
    // the old one.
    DocumentLine line{.goods = goods,
                      .name = name,
                      .unit = unit,
                      .price = price,
                      .quantity = units.Total(counts),
                      .baseQuantity = counts.base,
                      .stockCost = stockCost};
    // Throws when price times quantity is too large to store.
    line.amount = CheckedProduct(price, line.quantity);
    if (units.HasBig()) {
        line.bigUnit = units.bigUnit;
        line.bigQuantity = counts.big;
    }
    if (units.HasSmall()) {
        line.smallUnit = units.smallUnit;
        line.smallQuantity = counts.small;
    }
    return line;
}

UnitCounts DocumentLine::CountsIn(const UnitConversion &units) const
{
    const bool keepsBig = units.HasBig() && units.bigUnit == bigUnit;
    const bool keepsSmall = units.HasSmall() && units.smallUnit == smallUnit;
    const UnitCounts counts{baseQuantity, keepsBig ? bigQuantity : Quantity{}, keepsSmall ? smallQuantity : Quantity{}};
    // Two boxes of 12 and 3 bottles were stored as 27. If a box now holds 10, the counts make 23,
    // so 27 bottles are proposed instead. A renamed box drops out and leaves 3, with the same
    // result.
    return units.Total(counts) == quantity ? counts : UnitCounts{.base = quantity};
}

DocumentLines LinesFrom(const Rows &rows)
{
    DocumentLines lines;
    for (const Row &row : rows) lines.push_back(DocumentLine::From(row));
    return lines;
}

void HoldGoods(Transaction &change, const DocumentLines &lines)
{
    std::vector<SeenRow> goods;
    QJsonArray units;
    for (const DocumentLine &line : lines) {
        goods.push_back(line.goods);
        units << QJsonObject{{"code", line.goods.code}, {"unit", line.unit}};
    }
    // Held first, so that the units compared below can't change before the commit.
    HoldSeen(change, "s_spxx", goods, "物料[%1]");
    // Without this, 12 entered as bottles would be stored as 12 boxes. One mismatch is enough to
    // refuse the document.
    const auto changed = change.First(
        "select spxx_mc, spxx_dw from json_to_recordset($1) line (code citext, unit citext) "
        "join s_spxx on spxx_bh = code where spxx_dw <> unit limit 1",
        units);
    if (changed)
        throw Error("物料[" + changed->Text("spxx_mc") + "]的单位已改为[" + changed->Text("spxx_dw") +
                    "]，请删除后重新录入！");
}

Money AmountOf(const DocumentLines &lines)
{
    Money amount;
    for (const DocumentLine &line : lines) amount += line.amount;
    return amount;
}
