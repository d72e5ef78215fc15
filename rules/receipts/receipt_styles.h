#pragma once

#include "rules/receipts/receipt_style.h"

// What the designer does with the styles of receipts.
class ReceiptStyles {
public:
    explicit ReceiptStyles(Database &db) : db_(db) {}

    bool IsBuiltIn(const QString &name) const; // it may be changed, but not removed
    void Save(const QString &name, const ReceiptStyle &style, const ReceiptStyle &before); // writes what differs
    void SaveAs(const QString &name, const ReceiptStyle &style); // throws when the name is taken
    void Remove(const QString &name);

    // c_tempxp: the style that this operator has on his screen.
    void KeepWorkingCopy(const QString &operatorName, const QString &name, const ReceiptStyle &style);

private:
    Database &db_;
};
