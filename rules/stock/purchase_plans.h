#pragma once

#include "core/tdm.h"
#include "rules/stock/document_line.h"
#include "rules/stock/stock_filter.h"

// s_jhcgd, with its lines in s_jhcgdmx: what is to be bought. It moves no stock and is never changed.
struct PurchasePlan {
    QString name;
    SeenRow handler;
    QString description;
    DocumentLines lines;
};

class PurchasePlans {
public:
    explicit PurchasePlans(Database &db, const LoginState &login = DM().login) : db_(db), login_(login) {}

    Rows List(const StockFilter &filter) const; // newest first, with the handler's name
    Rows LinesOf(const QString &number) const;  // rows of DocumentLine
    QString Save(const PurchasePlan &plan);     // its number
    void Remove(const SeenRow &plan);
    Rows DeliveredToday(const QString &number) const; // s_djxx: what was entered from the plan

    Rows BelowLimit(const QString &text) const;          // s_spxx with sl, the stock of all warehouses
    static DocumentLines Refill(const Rows &belowLimit); // what brings each of them up to its limit

private:
    Database &db_;
    const LoginState &login_;
};
