/*
 * Asks what is still owed, paid and discounted on a document after earlier returns, and turns the
 * answer into a Refund that can split the value of a new return. The question is sent with Ask and
 * read with From, so other queries can be sent in between.
 */
#include "rules/stock/refund.h"

#include "rules/stock/stock_document_type.h"

LaterRows Refund::Ask(Sql &sql, qint64 document)
{
    // Documents that point to this one by djxx_ydid count as returns, except purchases and issues;
    // with none the sums are 0. If 100 was due, 60 paid and 10 discounted with nothing else
    // deducted, 30 is owed. A return of 50 then sets off 30 and refunds 20; one of 95 sets off 30,
    // forgoes 5 of the discount and refunds 60.
    return sql.QueryLater(
        "select source.djxx_yfje - source.djxx_sfje - source.djxx_yhje - source.djxx_cdje as owed, "
        "source.djxx_sfje - coalesce(sum(back.djxx_yfje - back.djxx_yhje - back.djxx_cdje), 0) as paid, "
        "source.djxx_yhje - coalesce(sum(back.djxx_yhje), 0) as discount "
        "from s_djxx source left join s_djxx back on back.djxx_ydid = source.id and back.djxx_lx not in ($2, $3) "
        "where source.id = $1 group by source.id",
        document, int(StockDocumentType::Purchase), int(StockDocumentType::Issue));
}

Refund Refund::From(const Rows &answer)
{
    // A document that isn't found gives zeros, and For then refunds the whole value.
    if (answer.empty()) return {};
    const Row &row = answer.front();
    return {row.Amount("owed"), row.Amount("paid"), row.Amount("discount")};
}
