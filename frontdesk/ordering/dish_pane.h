#pragma once

#include "rules/ordering/dish_pick.h"
#include "rules/ordering/menu_dishes.h"
#include "ui/forms/money_edit.h"

#include <QWidget>

class CategoryTree;
class Grid;
class QBoxLayout;
class QLabel;
class QLineEdit;
class QStackedWidget;
class QTabBar;
class QTableView;
class QToolButton;

// The dishes to order from: four lists, narrowed by what is typed and by category.
class DishPane : public QWidget {
public:
    DishPane(tdm &dm, const PendingOrder &order, DishRanking &ranking);

    void Load();                        // the list in front
    void ShowCounts();                  // after the order has changed
    void AddDish();                     // the current dish, as often as the quantity box says
    void TakeTypingFrom(QWidget *list); // a letter typed there begins a search here

    std::function<bool(const DishPick &pick)> onPicked; // true: it is on the order now

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    enum Portions { AsBoxSays, Two, Three, Asked };

    void MakeTop(QBoxLayout *page);
    void MakeLists(QBoxLayout *page);
    Grid *MakeList(DishView view);
    void ShowView(int view);
    void ShowDishes(DishView view, const Rows &dishes);
    void ShowAnew();
    void ShareListKeys();
    void ShowTree(bool visible);
    void ShowCurrentItem();
    bool Add(Portions portions);
    void TakeFound(); // Enter in the search box
    DishFilter Filter() const;
    Grid &List() const;
    QTableView &Table() const; // inside of it

    tdm &dm_;
    MenuDishes dishes_;
    QLineEdit *search_;
    QuantityEdit *quantity_;
    QTabBar *tabs_;
    QToolButton *treeSwitch_;
    CategoryTree *tree_;
    QStackedWidget *lists_;
    QLabel *current_;
};
