#include "rules/stock/document_queries.h"

#include "core/contains_text.h"
#include "rules/stock/stock_document.h"

namespace {

using Type = StockDocumentType;

// Every statement has the same values: $1, $2 the days; $3 types; $4, $5 partner and department; $6 warehouse; $7 a
// text.
const QString headerFits = " djxx_kdrq >= $1 and djxx_kdrq < $2 and ($4::citext = '' or djxx_ywdwmc = $4) "
                           "and ($5::citext = '' or djxx_ywdwmc = $5) ";
const QString lineFits = headerFits + "and djmx_lx = any($3::integer[]) ";
const QString namesGoods = " and ($7::citext = '%%' or djmx_spbh like $7 or djmx_spmc like $7) ";
const QString withWarehouse = " left join s_ckxx on ckxx_bh = djmx_ckbh where";
const QString linesWithHeaders = " from s_djmx join s_djxx on djxx_bh = djmx_bh" + withWarehouse;
// For all goods. Written with "=", the server would rather read the lines of all years than look up those of each
// document.
const QString headersWithLines = " from s_djxx join s_djmx on djmx_bh = any(array[djxx_bh])" + withWarehouse;

QString WarehouseAmong(const QString &names)
{
    return " and ($6::citext = '' or (select chosen.ckxx_mc from s_ckxx chosen where chosen.ckxx_bh = $6) in (" +
           names + ")) ";
}

QString LineColumns() { return "select s_djmx.id, djmx_bh, djmx_lx, djmx_rq, ckxx_mc, " + storedLineColumns; }

} // namespace

QString DocumentQueries::HeaderWarehouse(const StockFilter &filter) const
{
    if (!AreTransfers()) return WarehouseAmong("s_ckxx.ckxx_mc");
    if (filter.type == Type::TransferOut) return WarehouseAmong("djxx_ckckbh");
    if (filter.type == Type::TransferIn) return WarehouseAmong("djxx_rkckbh");
    return WarehouseAmong("djxx_ckckbh, djxx_rkckbh");
}

QStringList DocumentQueries::Types(const StockFilter &filter) const
{
    QStringList codes;
    for (const Type &type : Type::AllOf(series_))
        if (!filter.type || filter.type == type.code) codes << QString::number(type.code);
    return codes;
}

Rows DocumentQueries::Ask(const QString &statement, const StockFilter &filter, const QStringList &types,
                          const QString &text) const
{
    return sql_.Query(statement, filter.From(), filter.Until(), types, filter.partner, filter.department,
                      filter.warehouse, text);
}

Rows DocumentQueries::Documents(const StockFilter &filter) const
{
    const QString source = AreTransfers() ? "select * from s_djxx "
                                          : "select s_djxx.*, ckxx_mc from s_djxx" + withDocumentWarehouse;
    return Ask(
        source + "where" + headerFits + "and djxx_lx = any($3::integer[])" + HeaderWarehouse(filter) +
            "and ($7::citext = '%%' or djxx_bh like $7 or djxx_jbr like $7 or djxx_czy like $7 or djxx_bz like $7) "
            "order by djxx_czrq::text desc, s_djxx.id desc",
        filter, AreTransfers() ? Types({}) : Types(filter), ContainsText(filter.text));
}

Rows DocumentQueries::Summary(const StockFilter &filter) const
{
    StockFilter summed = filter;
    if (!AreTransfers()) summed.warehouse.clear();
    return Ask("select min(s_djmx.id) as id, djmx_spbh::text as bh, djmx_spmc::text as mc, djmx_dw::text as dw, "
               "sum(djmx_zsl) as sl, sum(djmx_zje) as zje" +
                   headersWithLines + lineFits + HeaderWarehouse(filter) + namesGoods +
                   "group by 2, 3, 4 order by 2, 1",
               summed, AreTransfers() ? Types({.type = Type::TransferOut}) : Types(filter), ContainsText(filter.text));
}

Rows DocumentQueries::LinesOfGoods(const StockFilter &filter, const QString &goods) const
{
    return Ask(
        LineColumns() + linesWithHeaders + lineFits + HeaderWarehouse(filter) + "and djmx_spbh = $7 order by s_djmx.id",
        filter, AreTransfers() ? Types({.type = filter.type.value_or(Type::TransferOut)}) : Types(filter), goods);
}

Rows DocumentQueries::Lines(const StockFilter &filter) const
{
    const QString warehouse = AreTransfers() ? "and ($6::citext = '' or djmx_ckbh = $6)"
                                             : WarehouseAmong("s_ckxx.ckxx_mc");
    return Ask(LineColumns() + headersWithLines + lineFits + warehouse + namesGoods + "order by s_djmx.id desc", filter,
               Types(filter), ContainsText(filter.text));
}

Rows DocumentQueries::LinesOf(Sql &sql, const QString &document)
{
    return sql.Query(LineColumns() +
                         " from s_djmx left join s_ckxx on ckxx_bh = djmx_ckbh where djmx_bh = $1 order by s_djmx.id",
                     document);
}
