#pragma once

#include "frontdesk/prices/priced_dish_model.h"

#include <QTableView>

// The table around dishes with their prices. Typing replaces what stands in a cell that can be edited.
class PricedDishList : public QTableView {
public:
    explicit PricedDishList(PricedDishModel &dishes, int widestColumn); // which takes what the others leave

    void TakeTyped(); // what somebody is still typing counts

protected:
    void showEvent(QShowEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    int widest_;
};
