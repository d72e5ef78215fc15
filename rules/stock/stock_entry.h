#pragma once

#include "rules/stock/document_line.h"
#include "rules/stock/stock_document_type.h"

// A warehouse, a partner or a department that was chosen, by the name that the window shows.
struct Named {
    QString code, name;
    qint64 id = 0;

    operator SeenRow() const { return {code, id}; }
};

// How a partner is reached.
struct Contact {
    QString person, phone, address;

    static Contact From(const Row &partner)
    {
        return {partner.Text("wldw_lxr"), partner.Text("wldw_lxdh"), partner.Text("wldw_lxdz")};
    }
};

// A stock-in, stock-out or transfer as the stock keeper enters it and as it is printed.
struct StockEntry {
    StockDocumentType::Code type = StockDocumentType::Purchase;
    QString number; // the one proposed; saving draws the real one
    QString date;   // "yyyy-MM-dd"
    Named warehouse;
    Named receiver; // the warehouse that a transfer leads to
    Counterparty counterpartyKind = Counterparty::Nobody;
    Named counterparty;
    Contact contact;
    std::optional<Named> issuedTo; // a purchase that goes straight on to this department
    Money paid;
    QString handler; // an employee's name
    QString remark;
    QString source; // the document whose goods are returned, or the purchase plan that is delivered
    DocumentLines lines;
    bool isMeant = false; // the operator was asked about what looks like a slip
};
