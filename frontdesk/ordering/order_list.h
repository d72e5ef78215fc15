#pragma once

#include "frontdesk/ordering/order_model.h"
#include "screens/ordering/line_commands.h"

#include <QTableView>

// The dishes on the bill and the new ones, of which one is chosen.
class OrderList : public QTableView {
public:
    explicit OrderList(const PendingOrder &order);

    void ShowLines();                 // after the order has changed; the chosen line stays chosen
    void Filter(const QString &text); // by name, mnemonic, code or barcode
    const OrderLine *Current() const; // null on an empty list
    void GoTo(int autoid);

    std::function<void()> onChosen;                     // another line, or none
    std::function<void(LineCommand command)> onCommand; // the numeric keypad's "+", "-" and "/"

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    OrderModel lines_;
    QString filter_;
    int chosen_ = 0; // autoid
};
