#pragma once

#include "rules/stock/document_line.h"
#include "rules/stock/stock_balances.h"

// What a warehouse holds of a goods item at the start: its stock row, and a document with one line.
// It can be changed and deleted until the goods first move there.
class OpeningBalances {
public:
    explicit OpeningBalances(Database &db) : db_(db) {}

    std::optional<DocumentLine>
    Entered(const StockPlace &place) const; // nothing when its stock row came about otherwise

    void MustBeChangeable(const StockPlace &place) const;
    void MustBeRemovable(const StockPlace &place) const;

    void Add(const QString &warehouse, const DocumentLine &line);
    void Change(const QString &oldWarehouse, const QString &warehouse, const DocumentLine &line);
    void Remove(const StockPlace &place);

private:
    Database &db_;
};
