#pragma once

#include "rules/ordering/pending_order.h"
#include "screens/ordering/line_commands.h"
#include "ui/lists/grid.h"

// The dishes on the bill and the new ones, of which one is chosen.
class OrderList : public Grid {
public:
    explicit OrderList(const PendingOrder &order);

    void ShowLines();                     // after the order has changed; the chosen line stays chosen
    void Filter(const QString &text);     // by name, mnemonic, code or barcode
    const OrderLine *CurrentLine() const; // null on an empty list

    std::function<void(LineCommand command)> onCommand; // "+", "-" and "/"

private:
    const PendingOrder &order_;
    QString filter_;
};
