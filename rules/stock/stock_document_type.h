#pragma once

#include <QString>

#include <vector>

// Each series has numbers and a template of its own: "RK…", "CK…", "DB…".
enum class StockSeries { In, Out, Transfer };

// With whom a document is made.
enum class Counterparty { Nobody, Supplier, Customer, Department };

// What djxx_lx and djmx_lx say. A transfer has the type of its outgoing lines.
struct StockDocumentType {
    enum Code {
        Opening,
        Purchase,
        SalesReturn,
        IssueReturn,
        ConsumptionReturn,
        Surplus,
        Sale,
        PurchaseReturn,
        Issue,       // to a department
        Consumption, // by a department; settlements write these too
        Loss,
        TransferOut,
        TransferIn,
    };

    Code code;
    QString caption; // in lists and on reprints
    StockSeries series;
    bool comesIn;
    Counterparty counterparty = Counterparty::Nobody;
    QString ownCaption = {}; // where the form that enters it has another word

    QString FormCaption() const { return ownCaption.isEmpty() ? caption : ownCaption; }
    bool BringsBack() const { return code >= SalesReturn && code <= ConsumptionReturn; }
    bool IsReturn() const { return BringsBack() || code == PurchaseReturn; } // it gives back what a document brought
    bool IsTrade() const { return counterparty == Counterparty::Supplier || counterparty == Counterparty::Customer; }

    static const std::vector<StockDocumentType> &All(); // by code
    static std::vector<StockDocumentType> AllOf(StockSeries series);
    static const StockDocumentType &Of(int code);
};
