#pragma once

#include "rules/settlement/any_discount.h"
#include "ui/forms/till_dialog.h"

class Grid;

// Free rates and prices for chosen lines of a settlement.
class tfsettlement_any_agio : public TillDialog {
public:
    explicit tfsettlement_any_agio(AnyDiscount &discount);
    // Run() gives nothing unless everything was accepted.

private:
    void AddRateField();
    void AddBoxesForFingers();
    // `apply` says why not.
    void AddBox(const QString &caption, const QString &prompt, std::function<QString(Money amount)> apply);
    Grid *MakeList();
    void OfferTicks();
    void TickAll(bool on);
    void Discount();
    void Accept();

    AnyDiscount &discount_;
    RateEdit *rate_ = nullptr; // not on touch screens, where each amount is asked for
    Rate appliedRate_ = Rate::Whole(1);
    Grid *list_;
};
