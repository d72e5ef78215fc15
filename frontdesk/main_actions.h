#pragma once

#include "core/rights.h"

#include <functional>
#include <vector>

class TFmain;

// What the main window offers besides the tables. An entry stands in the menu, on the button bar or on both;
// its right is asked at the moment of the press.
struct MainAction {
    QString menu; // its menu; empty: only on the bar
    QString caption;
    QString barCaption; // empty: only in the menu
    QString icon;
    Right right;
    std::function<void(TFmain &window)> run;
    QString key = {}; // that does the same anywhere in the window
};

const std::vector<MainAction> &MainActions();
