/*
 * Builds the queries over document headers (s_djxx) and their lines (s_djmx), narrowed by a
 * StockFilter and the types of the series. The shared pieces of SQL have fixed parameter numbers,
 * so each query that uses them must pass its arguments in that order. GoneBack and Remaining work
 * as a pair on a single document: the first adds up per goods what was returned, the second takes
 * that off the document's lines.
 */
#include "rules/stock/document_queries.h"

#include "core/contains_text.h"
#include "core/quantities.h"
#include "rules/stock/stock_document.h"

using Type = StockDocumentType;

namespace {

// The period includes $1 and excludes $2. Partner $4 and department $5 are compared with the same
// column, so two different names together find nothing; an empty one lets all pass.
const QString ofDocuments = "where djxx_kdrq >= $1 and djxx_kdrq < $2 and $4::citext in ('', djxx_ywdwmc) "
                            "and $5::citext in ('', djxx_ywdwmc) ";
// Takes $7. The test for '%%' also lets rows pass whose columns are null, which like alone would
// drop.
const QString withText =
    "and ($7::citext = '%%' or djxx_bh like $7 or djxx_jbr like $7 or djxx_czy like $7 or djxx_bz like $7) ";
// The id decides between documents of the same time.
const QString latestFirst = "order by djxx_czrq::text desc, s_djxx.id desc";

} // namespace

QStringList DocumentQueries::Types(const StockFilter &filter) const
{
    // A type that isn't in the series leaves the list empty, and then no document matches.
    QStringList codes;
    for (const Type &type : Type::AllOf(series_))
        if (!filter.type || filter.type == type.code) codes << QString::number(type.code);
    return codes;
}

Rows DocumentQueries::Documents(const StockFilter &filter) const
{
    // Transfers are listed by their outgoing document, whatever type is asked for. The type
    // decides instead on which side the warehouse must stand: out, in, or either when none is
    // given. The warehouse's code is turned into its name by the join, as the header has no code
    // to compare.
    if (AreTransfers())
        return sql_.QueryPeriod(
            "select s_djxx.* from s_djxx left join s_ckxx on ckxx_bh = $3 "
            "where djxx_kdrq >= $1 and djxx_kdrq < $2 and djxx_lx = $4 "
            "and ($3::citext = '' or $5 and djxx_ckckbh = ckxx_mc or $6 and djxx_rkckbh = ckxx_mc) " +
                withText + latestFirst,
            filter.From(), filter.Until(), filter.warehouse, int(Type::TransferOut), AsksWhatLeaves(filter),
            AsksWhatArrives(filter), ContainsText(filter.text));
    // The warehouse is the receiving one, or the issuing one where that is empty.
    return sql_.QueryPeriod("select s_djxx.*, ckxx_mc from s_djxx "
                            "left join s_ckxx on ckxx_bh = coalesce(nullif(djxx_rkckbh, ''), djxx_ckckbh) " +
                                ofDocuments + "and djxx_lx = any($3::integer[]) and $6::citext in ('', ckxx_bh) " +
                                withText + latestFirst,
                            filter.From(), filter.Until(), Types(filter), filter.partner, filter.department,
                            filter.warehouse, ContainsText(filter.text));
}

// Written with "=" in place of "any", the server would rather read the lines of all years than look up those of each
// document.
Rows DocumentQueries::Summary(const StockFilter &filter) const
{
    // Grouped by code, name and unit, so goods that were renamed or got another unit have a row
    // for each. Transfers add up just their outgoing lines, and the type chooses the side of the
    // warehouse as in Documents. Other series pass an empty warehouse, which switches that
    // condition off.
    return sql_.QueryPeriod(
        "select min(s_djmx.id) as id, djmx_spbh::text as bh, djmx_spmc::text as mc, djmx_dw::text as dw, "
        "sum(djmx_zsl) as sl, sum(djmx_zje) as zje "
        "from s_djxx join s_djmx on djmx_bh = any(array[djxx_bh]) left join s_ckxx on ckxx_bh = $6 " +
            ofDocuments +
            "and djmx_lx = any($3::integer[]) "
            "and ($6::citext = '' or $7 and djxx_ckckbh = ckxx_mc or $8 and djxx_rkckbh = ckxx_mc) "
            "and ($9::citext = '%%' or djmx_spbh like $9 or djmx_spmc like $9) group by 2, 3, 4 order by 2, 1",
        filter.From(), filter.Until(), AreTransfers() ? Types({.type = Type::TransferOut}) : Types(filter),
        filter.partner, filter.department, AreTransfers() ? filter.warehouse : QString(), AsksWhatLeaves(filter),
        AsksWhatArrives(filter), ContainsText(filter.text));
}

Rows DocumentQueries::LinesOfGoods(const StockFilter &filter, const QString &goods) const
{
    // The warehouse table is joined twice: place names the line's own warehouse, chosen gives the
    // name of the one asked for. Transfers compare that name with their header, other documents
    // compare the code on the line. A transfer without a type shows its outgoing lines.
    return sql_.QueryPeriod(
        "select s_djmx.id, djmx_bh, djmx_lx, djmx_rq, place.ckxx_mc, " + storedLineColumns +
            " from s_djmx join s_djxx on djxx_bh = djmx_bh left join s_ckxx place on place.ckxx_bh = djmx_ckbh "
            "left join s_ckxx chosen on chosen.ckxx_bh = $6 " +
            ofDocuments +
            "and djmx_lx = any($3::integer[]) and djmx_spbh = $7 "
            "and ($6::citext = '' or not $8 and djmx_ckbh = $6 or $9 and djxx_ckckbh = chosen.ckxx_mc "
            "or $10 and djxx_rkckbh = chosen.ckxx_mc) order by s_djmx.id",
        filter.From(), filter.Until(),
        AreTransfers() ? Types({.type = filter.type.value_or(Type::TransferOut)}) : Types(filter), filter.partner,
        filter.department, filter.warehouse, goods, AreTransfers(), AsksWhatLeaves(filter), AsksWhatArrives(filter));
}

Rows DocumentQueries::Lines(const StockFilter &filter) const
{
    // Transfers get no special treatment here: each line is judged by the warehouse code that it
    // has itself.
    return sql_.QueryPeriod(
        "select s_djmx.id, djmx_bh, djmx_lx, djmx_rq, ckxx_mc, " + storedLineColumns +
            " from s_djxx join s_djmx on djmx_bh = any(array[djxx_bh]) left join s_ckxx on ckxx_bh = djmx_ckbh " +
            ofDocuments +
            "and djmx_lx = any($3::integer[]) and $6::citext in ('', djmx_ckbh) "
            "and ($7::citext = '%%' or djmx_spbh like $7 or djmx_spmc like $7) order by s_djmx.id desc",
        filter.From(), filter.Until(), Types(filter), filter.partner, filter.department, filter.warehouse,
        ContainsText(filter.text));
}

Rows DocumentQueries::LinesOf(Sql &sql, const QString &document)
{
    return sql.Query("select s_djmx.id, djmx_bh, djmx_lx, djmx_rq, ckxx_mc, " + storedLineColumns +
                         " from s_djmx left join s_ckxx on ckxx_bh = djmx_ckbh where djmx_bh = $1 order by s_djmx.id",
                     document);
}

LaterRows DocumentQueries::GoneBack(Sql &sql, qint64 document)
{
    // Each document gets weights that its line quantities are multiplied by. The document itself
    // counts as came; those that name it as their source count as issued if they are issues, else
    // as back, purchases excepted; returns of those issues count as issued with a minus. With 10
    // bought, 3 sent back, 5 issued and 2 of these returned, the result is came 10, back 3, issued
    // 3.
    return sql.QueryLater(
        "select djmx_spbh as bh, min(djmx_spmc) as mc, min(djmx_dw) as dw, "
        "sum(djmx_zsl * came) as came, sum(djmx_zsl * back) as back, sum(djmx_zsl * issued) as issued "
        "from (select djxx_bh, 1 as came, 0 as back, 0 as issued from s_djxx where id = $1 "
        "union all select djxx_bh, 0, (djxx_lx <> $3)::integer, (djxx_lx = $3)::integer from s_djxx "
        "where djxx_ydid = $1 and djxx_lx <> $2 "
        "union all select back.djxx_bh, 0, 0, -1 from s_djxx issue "
        "join s_djxx back on back.djxx_ydid = issue.id and back.djxx_lx = $4 "
        "where issue.djxx_ydid = $1 and issue.djxx_lx = $3) document "
        "join s_djmx on djmx_bh = any(array[djxx_bh]) group by djmx_spbh order by min(s_djmx.id)",
        document, int(Type::Purchase), int(Type::Issue), int(Type::IssueReturn));
}

DocumentLines DocumentQueries::Remaining(const DocumentLines &lines, const Rows &goneBack)
{
    // Returns are known per goods, not per line, so they are taken off the lines from the first
    // on. Two lines of 5 with 7 gone back: the first takes 5 and disappears, the second takes 2
    // and stays with 3. A line that is cut is counted in base units alone; an untouched one keeps
    // its packages.
    Quantities back;
    for (const Row &goods : goneBack) back[goods.Text("bh")] = goods.Quantity("back");
    DocumentLines remaining;
    for (const DocumentLine &line : lines) {
        // A reference, so that the next line of the same goods finds what is still to be taken
        // off.
        Quantity &missing = back[line.goods.code];
        const Quantity taken = std::min(missing, line.quantity);
        missing -= taken;
        if (taken == Quantity{}) remaining.push_back(line);
        else if (taken < line.quantity)
            remaining.push_back(line.Entered(line.price, {.base = line.quantity - taken}, {}));
    }
    return remaining;
}
