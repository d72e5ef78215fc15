#pragma once

#include "rules/ordering/pending_order.h"
#include "screens/ordering/line_commands.h"

#include <QWidget>

class FactsPanel;
class Grid;
class QLabel;

namespace tapfront {

// The order: what it comes to, its lines, and the remark on the current one.
class OrderLines : public QWidget {
public:
    explicit OrderLines(PendingOrder &order);

    void ShowOrder(); // after it has changed
    void GoToNewest();
    const OrderLine *Current() const; // null when there is none
    void ShareKeysWith(QLineEdit &search);
    QWidget *Pager() const; // the window has it in its bottom bar

    std::function<void()> onChosen; // another line, the same one changed, or none
    std::function<void(LineCommand command)> onCommand;

private:
    void MakeList();
    void ShowRemark();

    PendingOrder &order_;
    FactsPanel *sums_;
    Grid *list_;
    QLabel *remark_;
};

} // namespace tapfront
