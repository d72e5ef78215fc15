#pragma once

#include "rules/ordering/order_dialogs.h"

#include <QListWidget>

// The dishes of an order, to be ticked by a click, Space or Enter.
class DishTicks : public QListWidget {
public:
    explicit DishTicks(const std::vector<CookingNoteTask::Dish> &dishes);

    std::vector<int> Ticked() const; // their autoid

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void Toggle(QListWidgetItem *dish);
    void ToggleWhere(bool unticked, bool ticked);
};
