#pragma once

#include "screens/ordering/order_screen.h"

class DishPane;
class DishRanking;
class OrderPane;
class QBoxLayout;

// The ordering screen: dishes at the left, the bill's order at the right.
class tfaddconsume : public OrderScreen {
public:
    tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking);

protected:
    const OrderLine *CurrentLine() const override;
    void ShowOrder() override;
    void GoToNewest() override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void MakeHead(QBoxLayout *page);
    void MakeFoot(QBoxLayout *page);
    void MakeKeys();
    void CopyDishes();
    void AddLinkedTable();

    DishPane *dishes_;
    OrderPane *pane_;
};
