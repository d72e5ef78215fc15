#pragma once

#include "core/rights.h"
#include "ui/forms/tfbaseform.h"

namespace stockroom {

// A button of the main window and the form that it opens.
struct MenuEntry {
    QString caption, icon;
    std::vector<Right> rights; // all of them, asked in this order
    QString formName;          // of its tab; without one it is a window of its own
    std::function<TFbaseform *()> make;
};

struct MenuPage {
    QString caption, icon;
    QString name;
    std::vector<MenuEntry> entries;
};

std::vector<MenuPage> MenuPages();
std::vector<MenuEntry> BannerEntries();

} // namespace stockroom
