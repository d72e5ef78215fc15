#pragma once

#include "rules/catalogue/dishes.h"
#include "rules/stock/goods.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

class CategoryEdit;

// One goods item, with the dish through which it is sold as it is.
class tfgoodsedit : public EditDialog {
public:
    tfgoodsedit(Database &db, const Row *row, const SetupVariant &variant = {}); // no row: a new one

private:
    void AddGoods();
    void AddStock();
    void AddDish();
    void AddChecks();
    void ShowDish();
    std::vector<Unlikely> FindUnlikely() const;
    bool AskForMenus();
    GoodsItem Entered() const;
    void StartNext();

    Database &db_;
    const SetupVariant variant_;
    Goods goods_;
    Dishes dishes_;
    const bool isNew_;
    const GoodsItem old_;
    const SoldAs oldDish_; // as it is now
    QString proposedCode_, proposedDish_;
    bool menusFollow_ = false;

    TextEdit *code_, *name_, *barcode_, *remark_, *dishCode_;
    ChoiceEdit *type_, *unit_, *state_;
    MoneyEdit *cost_, *price_, *memberPrice_;
    QuantityEdit *leastStock_, *keeps_;
    TickEdit *neverBeyondStock_, *isSold_;
    CategoryEdit *category_;
    QGroupBox *dish_;
};
