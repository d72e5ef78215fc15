#pragma once

#include "frontdesk/prices/priced_dish_model.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/grid_model.h"

class PricedDishList;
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
    void Load();
    void Filter();
    void Pick();
    void Save();

    MarketPrices prices_;
    std::vector<PricedDish> dishes_;
    PricedDishModel model_;
    GridModel bands_; // only for the header
    QLineEdit *search_;
    QCheckBox *onlyMarket_, *onlyChanged_;
    PricedDishList *list_;
    QLabel *count_;
};
