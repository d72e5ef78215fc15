#pragma once

#include "core/tdm.h"
#include "rules/stock/document_queries.h"
#include "stockroom/common/columns.h"
#include "ui/lists/report_page.h"

namespace stockroom {

// A list of stored documents: its own columns between those that all such lists have.
inline Columns DocumentColumns(const Columns &own)
{
    return Joined({{{"单据编号", "djxx_bh"}, {"操作时间", "djxx_kdrq"}},
                   own,
                   {{"经办人", "djxx_jbr"}, {"操作员", "djxx_czy"}, {"备注", "djxx_bz"}}});
}

// The lines of the chosen one, below it.
inline ReportPage::Detail DocumentLinesDetail(const Columns &before = {})
{
    return {
        .caption = [](const Row *) { return "该单据中的商品"; },
        .columns = LineColumns(before),
        .rows = [](const Row &document,
                   const Asked &) { return DocumentQueries::LinesOf(DM().db, document.Text("djxx_bh")); },
    };
}

} // namespace stockroom
