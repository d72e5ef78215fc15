#pragma once

#include "rules/catalogue/market_prices.h"
#include "ui/forms/choice_dialog.h"

class Grid;
class QCheckBox;
class QLabel;
class QLineEdit;

// Ticks the dishes that have no fixed price.
class tfsettimeprice : public ChoiceDialog {
public:
    explicit tfsettimeprice(std::vector<PricedDish> &dishes); // they change when it is confirmed

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Filter();
    void Confirm();

    std::vector<PricedDish> &dishes_;
    std::vector<PricedDish> ticked_;
    QLineEdit *search_;
    QCheckBox *onlyMarket_;
    Grid *list_;
    QLabel *count_;
};
