#pragma once

#include "core/tdm.h"
#include "rules/stock/document_line.h"
#include "rules/stock/stock_balances.h"

// What a warehouse holds of a goods item at the start: its stock row, and a document with one line.
// It can be changed and deleted until the goods first move there.
class OpeningBalances {
public:
    explicit OpeningBalances(Database &db, const LoginState &login = DM().login) : db_(db), login_(login) {}

    // Nothing when its stock row came about otherwise.
    std::optional<DocumentLine> Entered(const StockPlace &place) const;

    void MustBeChangeable(const StockPlace &place) const;
    void MustBeRemovable(const StockPlace &place) const;

    void Add(const SeenRow &warehouse, const DocumentLine &line);
    void Change(const SeenRow &oldWarehouse, const SeenRow &warehouse, const DocumentLine &line);
    void Remove(const SeenRow &warehouse, const SeenRow &goods);

private:
    Database &db_;
    const LoginState &login_;
};
