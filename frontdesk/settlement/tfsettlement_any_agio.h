#pragma once

#include "frontdesk/settlement/item_list.h"
#include "rules/settlement/any_discount.h"
#include "ui/tfbaseform.h"

class MoneyEdit;
class QBoxLayout;

// Free rates and prices for chosen lines of a settlement.
class tfsettlement_any_agio : public TFbaseform {
public:
    explicit tfsettlement_any_agio(AnyDiscount &discount);

    bool Run(); // true once everything was accepted

private:
    QLayout *MakeTop();
    void OfferTicks();
    void TickAll(bool on);
    void Discount();
    void Confirm();

    AnyDiscount &discount_;
    ItemList<SettlementLine> *list_;
    MoneyEdit *rate_;
};
