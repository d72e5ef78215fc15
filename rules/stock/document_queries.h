#pragma once

#include "core/database.h"
#include "rules/stock/document_line.h"
#include "rules/stock/stock_document_type.h"
#include "rules/stock/stock_filter.h"

// The stored documents of one series. Lines are rows of DocumentLine, with djmx_bh, djmx_lx, djmx_rq and the
// warehouse's ckxx_mc. The header of a transfer has only the names of its warehouses.
class DocumentQueries {
public:
    DocumentQueries(Sql &sql, StockSeries series) : sql_(sql), series_(series) {}

    Rows Documents(const StockFilter &filter) const; // newest first
    // Columns bh, mc, dw with the sums sl and zje; only transfers heed the warehouse.
    Rows Summary(const StockFilter &filter) const;
    Rows LinesOfGoods(const StockFilter &filter, const QString &goods) const;
    Rows Lines(const StockFilter &filter) const; // newest first

    static Rows LinesOf(Sql &sql, const QString &document);
    // By goods (bh, mc, dw) how much the document brought, how much of it has gone back since, and how much is still
    // with the department that it went straight on to: came, back, issued.
    static LaterRows GoneBack(Sql &sql, qint64 document);
    static DocumentLines Remaining(const DocumentLines &lines, const Rows &goneBack); // of that document

private:
    bool AreTransfers() const { return series_ == StockSeries::Transfer; }
    bool AsksWhatLeaves(const StockFilter &filter) const
    {
        return AreTransfers() && filter.type != StockDocumentType::TransferIn;
    }
    bool AsksWhatArrives(const StockFilter &filter) const
    {
        return AreTransfers() && filter.type != StockDocumentType::TransferOut;
    }
    QStringList Types(const StockFilter &filter) const;

    Sql &sql_;
    StockSeries series_;
};
