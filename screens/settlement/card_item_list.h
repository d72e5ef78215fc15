#pragma once

#include "rules/settlement/card_items.h"

#include <QGroupBox>

class Grid;

// The member's count and time cards that this bill can use. He ticks which of them pay, and may change how much.
class CardItemList : public QGroupBox {
public:
    CardItemList();

    void SetItems(std::vector<CardItem> items); // without any there is nothing to see
    const std::vector<CardItem> &Items() const { return items_; }
    QString WhyNot() const; // of the first ticked one that can't be taken like this

private:
    std::vector<CardItem> items_;
    Grid *list_;
};
