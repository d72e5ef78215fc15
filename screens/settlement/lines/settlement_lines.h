#pragma once

#include "rules/settlement/settlement.h"

#include <QWidget>

class Grid;
class ShownText;

// What the guests pay for, line by line, and what it comes to.
class SettlementLines : public QWidget {
public:
    SettlementLines();

    void ShowLines(const Settlement &settlement); // after prices have changed
    void LetOnlyRead();                           // on the guests' screen

private:
    Grid *list_;
    ShownText *tables_, *quantity_, *amount_;
};
