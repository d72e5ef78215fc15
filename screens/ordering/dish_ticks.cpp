#include "screens/ordering/dish_ticks.h"

#include "ui/forms/commands.h"

#include <QAction>
#include <QKeyEvent>

DishTicks::DishTicks(const std::vector<CookingNoteTask::Dish> &dishes)
{
    setAlternatingRowColors(true);
    for (const CookingNoteTask::Dish &dish : dishes) {
        auto *entry = new QListWidgetItem(dish.name, this);
        entry->setData(Qt::UserRole, dish.autoid);
        entry->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
        entry->setCheckState(dish.ticked ? Qt::Checked : Qt::Unchecked);
        entry->setSizeHint({0, 32});
        if (dish.ticked) setCurrentItem(entry);
    }
    connect(this, &QListWidget::itemClicked, this, [this](QListWidgetItem *dish) { Toggle(dish); });

    const auto offer = [&](const QString &caption, bool ticked) {
        auto *entry = new QAction(caption, this);
        OnCommand(entry, [this, ticked] { ToggleWhere(true, ticked); });
        addAction(entry);
    };
    setContextMenuPolicy(Qt::ActionsContextMenu);
    offer("选择全部", false);
    offer("反向选择", true);
}

std::vector<int> DishTicks::Ticked() const
{
    std::vector<int> dishes;
    for (int row = 0; row < count(); ++row)
        if (item(row)->checkState() == Qt::Checked) dishes.push_back(item(row)->data(Qt::UserRole).toInt());
    return dishes;
}

void DishTicks::Toggle(QListWidgetItem *dish)
{
    if (dish) dish->setCheckState(dish->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
}

void DishTicks::ToggleWhere(bool unticked, bool ticked)
{
    for (int row = 0; row < count(); ++row)
        if (item(row)->checkState() == Qt::Checked ? ticked : unticked) Toggle(item(row));
}

void DishTicks::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter) Toggle(currentItem());
    else QListWidget::keyPressEvent(event);
}
