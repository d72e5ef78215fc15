#include "rules/stock/document_line.h"

#include "core/insert_rows.h"
#include "core/made_row.h"
#include "rules/setup_row.h"
#include "rules/stock/checked_product.h"

DocumentLine DocumentLine::OfGoods(const Row &goods, Money quantity)
{
    const DocumentLine line{SeenRow::From(goods, "spxx_bh"), goods.Text("spxx_mc"), goods.Text("spxx_dw")};
    return line.Entered(goods.Amount("spxx_dj"), {.base = quantity}, {});
}

DocumentLine DocumentLine::From(const Row &row)
{
    return {
        .goods = {row.Text("bh"), row.Has("goods_id") ? row.Id("goods_id") : 0},
        .mc = row.Text("mc"),
        .dw = row.Text("dw"),
        .dj = row.Amount("dj"),
        .sl = row.Amount("sl"),
        .zje = row.Amount("zje"),
        .jbsl = row.Amount("jbsl"),
        .ddw = row.Text("ddw"),
        .dsl = row.Amount("dsl"),
        .xdw = row.Text("xdw"),
        .xsl = row.Amount("xsl"),
        .cb = row.Has("cb") ? row.Amount("cb") : Money{},
    };
}

Row DocumentLine::AsRow(qint64 id) const
{
    return MakeRow({{"id", id},
                    {"bh", goods.code},
                    {"mc", mc},
                    {"dw", dw},
                    {"dj", dj},
                    {"sl", sl},
                    {"zje", zje},
                    {"jbdw", dw},
                    {"jbsl", jbsl},
                    {"ddw", ddw},
                    {"dsl", dsl},
                    {"xdw", xdw},
                    {"xsl", xsl},
                    {"cb", cb},
                    {"goods_id", goods.id}});
}

DocumentLine DocumentLine::Entered(Money price, const UnitCounts &counts, const UnitConversion &units) const
{
    DocumentLine line{
        .goods = goods, .mc = mc, .dw = dw, .dj = price, .sl = units.Total(counts), .jbsl = counts.base, .cb = cb};
    line.zje = CheckedProduct(price, line.sl);
    if (units.HasBig()) {
        line.ddw = units.dwzh_ddw;
        line.dsl = counts.big;
    }
    if (units.HasSmall()) {
        line.xdw = units.dwzh_xdw;
        line.xsl = counts.small;
    }
    return line;
}

UnitCounts DocumentLine::CountsIn(const UnitConversion &units) const
{
    const bool keepsBig = units.HasBig() && units.dwzh_ddw == ddw;
    const bool keepsSmall = units.HasSmall() && units.dwzh_xdw == xdw;
    const UnitCounts counts{jbsl, keepsBig ? dsl : Money{}, keepsSmall ? xsl : Money{}};
    return units.Total(counts) == sl ? counts : UnitCounts{.base = sl};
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
        units << QJsonObject{{"code", line.goods.code}, {"unit", line.dw}};
    }
    HoldSeen(change, "s_spxx", goods, "物料[%1]");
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
    for (const DocumentLine &line : lines) amount += line.zje;
    return amount;
}
