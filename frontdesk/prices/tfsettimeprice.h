#pragma once

#include "frontdesk/prices/priced_dish_model.h"
#include "ui/forms/tfbaseform.h"

class PricedDishList;
class QCheckBox;
class QLabel;
class QLineEdit;

// Ticks the dishes that have no fixed price.
class tfsettimeprice : public TFbaseform {
public:
    explicit tfsettimeprice(std::vector<PricedDish> &dishes); // they change when it is confirmed

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Filter();
    void Confirm();

    std::vector<PricedDish> &dishes_;
    std::vector<PricedDish> ticked_;
    PricedDishModel model_;
    QLineEdit *search_;
    QCheckBox *onlyMarket_;
    PricedDishList *list_;
    QLabel *count_;
};
