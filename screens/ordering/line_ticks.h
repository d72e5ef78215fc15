#pragma once

#include "rules/ordering/order_line.h"

#include <QTableWidget>

// The saved lines of an order, to be ticked by a click, Space or Enter.
class LineTicks : public QTableWidget {
public:
    explicit LineTicks(const std::vector<OrderLine> &lines, int current); // autoid

    std::vector<int> Ticked() const; // their autoid
    void TickAll(bool ticked);

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void Toggle(int row);
};
