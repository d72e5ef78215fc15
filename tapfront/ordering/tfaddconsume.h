#pragma once

#include "screens/ordering/order_screen.h"

class DishRanking;
class FloatingPanel;
class QLineEdit;
class TouchButton;

namespace tapfront {

class DishCards;
class OrderLines;

// The ordering screen for fingers: the order at the left, its commands in the middle, the dishes as cards at the right.
class tfaddconsume : public OrderScreen {
public:
    tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking);

protected:
    const OrderLine *CurrentLine() const override;
    void ShowOrder() override;
    void GoToNewest() override;
    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QLayout *MakeColumn();
    QLayout *MakeOtherCommands();
    QLayout *MakeBottomBar();
    void UpdateItemActions();
    void ChangeItemsState();
    void HurryItems();

    OrderLines *lines_;
    DishCards *dishes_;
    QLineEdit *search_;
    TouchButton *remove_, *gift_, *weigh_;
    std::vector<TouchButton *> quantity_;
    FloatingPanel *others_, *keyboard_;
};

} // namespace tapfront
