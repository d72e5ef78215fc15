#pragma once

#include "core/seen_row.h"

// s_wldw: a supplier or a customer.
struct Partner {
    enum Kind { Supplier, Customer };

    SeenRow row; // new without an id
    Kind kind = Supplier;
    QString name; // may repeat
    QString contactPerson;
    QString phone;
    QString address;
    Money openingDebt;      // it enters no account
    bool isDefault = false; // at most one of its kind is
    bool isUsable = true;   // set means USABLE, unlike the same flag of goods and warehouses
    QString remark;

    static Partner From(const Row &row);
};

struct PartnerFilter {
    std::optional<Partner::Kind> kind;
    QString text; // in name, mnemonic or telephone
    bool withDisabled = false;
};

class Partners {
public:
    explicit Partners(Database &db) : db_(db) {}

    Rows List(const PartnerFilter &filter) const;
    std::optional<Row> Find(qint64 id) const;
    std::optional<Row> Find(Partner::Kind kind, const QString &name) const; // the first of that name, usable or not
    Partner Read(qint64 id) const;                                          // throws when it is gone
    bool IsUsed(const QString &code) const;                                 // by a stock document
    void MustBeUnused(const QString &code) const;

    // Its code. One that is used keeps its opening debt. What was changed leaves a row in the system log; an import has
    // one for all.
    QString Save(const Partner &partner, const Partner &before = {}, const QString &changes = {});
    void Remove(const Partner &partner);

private:
    Database &db_;
};
