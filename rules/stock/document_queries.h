#pragma once

#include "core/database.h"
#include "rules/stock/stock_document_type.h"
#include "rules/stock/stock_filter.h"

// The stored documents of one series. Lines are rows of DocumentLine, with djmx_bh, djmx_lx, djmx_rq and the
// warehouse's ckxx_mc. Warehouses are compared by name: a transfer's header has nothing else.
class DocumentQueries {
public:
    DocumentQueries(Sql &sql, StockSeries series) : sql_(sql), series_(series) {}

    Rows Documents(const StockFilter &filter) const; // newest first
    Rows
    Summary(const StockFilter &filter) const; // bh, mc, dw with the sums sl and zje; only transfers heed the warehouse
    Rows LinesOfGoods(const StockFilter &filter, const QString &goods) const;
    Rows Lines(const StockFilter &filter) const; // newest first

    static Rows LinesOf(Sql &sql, const QString &document);

private:
    bool AreTransfers() const { return series_ == StockSeries::Transfer; }
    QString HeaderWarehouse(const StockFilter &filter) const;
    QStringList Types(const StockFilter &filter) const;
    Rows Ask(const QString &statement, const StockFilter &filter, const QStringList &types, const QString &text) const;

    Sql &sql_;
    StockSeries series_;
};

// Joins a header that is no transfer to its warehouse. Settlements keep theirs in the other column.
inline const QString withDocumentWarehouse =
    " left join s_ckxx on ckxx_bh = coalesce(nullif(djxx_rkckbh, ''), djxx_ckckbh) ";
