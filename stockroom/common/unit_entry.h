#pragma once

#include "rules/stock/document_line.h"
#include "ui/forms/till_dialog.h"

namespace stockroom {

// A dialog for the price of a goods item and its quantity in up to three units. Enter walks through them, and saves in
// the last.
class UnitEntry : public TillDialog {
public:
    DocumentLine Entered() const;

protected:
    struct Texts {
        QString title, group, price, priceHint, amount;
    };
    // `listPrice` is only shown; the fields start as the line has them.
    UnitEntry(const Texts &texts, const DocumentLine &line, Money listPrice);

    void StartWithCount() { first_ = base_; } // the price is known

    void showEvent(QShowEvent *event) override;

private:
    void AddGoods(const QString &priceCaption, Money listPrice);
    QuantityEdit *AddCount(const QString &caption, Quantity count, const QString &unit, bool isUsed);
    void ShowTotals();

    const DocumentLine line_;
    const UnitConversion units_;
    MoneyEdit *price_;
    QuantityEdit *base_, *big_, *small_;
    NumberField *first_;
    ShownText *total_, *amount_;
};

} // namespace stockroom
