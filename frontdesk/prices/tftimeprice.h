#pragma once

#include "rules/catalogue/market_prices.h"
#include "ui/forms/tfbaseform.h"

class Grid;
class QBoxLayout;
class QCheckBox;
class QLabel;
class QLineEdit;

// Names, units and prices of the dishes, edited beside what is stored, and saved together.
class tftimeprice : public TFbaseform {
public:
    tftimeprice();

    void reject() override; // asks first when something was changed

private:
    void MakeTop(QBoxLayout *page);
    Grid *MakeList();
    void Load();
    void Filter();
    void Pick();
    bool HasChanges() const;
    bool AreMeant() const; // asks about market prices that look like a slip
    void Save();

    MarketPrices prices_;
    std::vector<PricedDish> dishes_;
    QLineEdit *search_;
    QCheckBox *onlyMarket_, *onlyChanged_;
    Grid *list_;
    QLabel *count_;
};
