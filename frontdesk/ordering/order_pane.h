#pragma once

#include "rules/ordering/pending_order.h"
#include "screens/ordering/line_commands.h"

#include <QWidget>

#include <functional>

class FactsPanel;
class OrderList;
class QBoxLayout;
class QLabel;
class QLineEdit;
class QPushButton;

// The order: its lines, what can be done with the current one, and what all of it comes to.
class OrderPane : public QWidget {
public:
    explicit OrderPane(PendingOrder &order);

    void ShowOrder();                 // after it has changed
    void GoToNewest();                // the line that was added last
    const OrderLine *Current() const; // null when there is none
    QWidget *List() const;
    QWidget *Sums() const; // the window shows them beside its buttons

    std::function<void(LineCommand command)> onCommand; // for the current line

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void MakeTop(QBoxLayout *page);
    void MakeSums();
    void UpdateItemActions();

    PendingOrder &order_;
    OrderList *lines_;
    QLineEdit *filter_;
    QPushButton *remove_, *gift_;
    FactsPanel *sums_;
    QLabel *note_, *count_, *quantity_, *amount_;
};
