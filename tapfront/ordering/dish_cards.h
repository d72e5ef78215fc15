#pragma once

#include "rules/ordering/dish_pick.h"
#include "rules/ordering/menu_dishes.h"

#include <QWidget>

class CardGrid;
class QLabel;
class TabRow;

namespace tapfront {

// The dishes to order from, as pages of cards. It opens on the view that it was closed on.
class DishCards : public QWidget {
public:
    DishCards(tdm &dm, const PendingOrder &order, DishRanking &ranking);
    ~DishCards() override;

    QWidget *CategoryTabs() const; // the window gives them its whole width
    QWidget &Cards() const;
    void Search(const QString &text);
    void ShowCounts(); // after the order has changed
    void TurnPage(int step);
    void PickChosen(); // orders the card that was tapped last: each tap does, and F2 once more

    std::function<void(const DishPick &pick)> onPicked;
    std::function<void()> onTemporaryDish;

private:
    void MakeCards();
    void ShowRememberedView();
    void ShowFixedView(int tab);
    void ShowCategory(int tab);
    void LoadDishCards();

    tdm &dm_;
    MenuDishes menu_;
    const Rows categories_;
    Rows dishes_;
    DishView view_ = DishView::WholeMenu;
    DishFilter filter_;
    TabRow *fixedTabs_, *categoryTabs_;
    CardGrid *cards_;
    QLabel *viewName_, *pageText_;
};

} // namespace tapfront
