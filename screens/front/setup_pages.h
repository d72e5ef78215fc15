#pragma once

#include "core/rights.h"

class SetupPage;

enum class SetupTag {
    Basics,
    Warehouses,
    Employees,
    Operators,
    Members,
    Output,
    Goods,
    Dishes,
    Menus,
    Discounts,
    Tables,
    OperatingPoints,
    Wireless
};

// A page of the settings hub, as its button shows and opens it.
struct SetupPageEntry {
    SetupTag tag;
    QString caption;
    QString icon;
    Right right; // asked before it is opened
    std::function<SetupPage *()> make;
};

// In the order of their buttons.
const std::vector<SetupPageEntry> &SetupPages();
