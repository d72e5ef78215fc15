#pragma once

#include "rules/catalogue/special_price_setup.h"
#include "ui/forms/edit_dialog.h"

// One special price, and when it holds.
class tfspecpriceedit : public EditDialog {
public:
    // `dish` gives its name and own prices.
    tfspecpriceedit(Database &db, const SpecialPrice &old, const QString &menuName, const Row &dish);

private:
    std::vector<TickEdit *> AddWeekdays(const QString &ticked);

    SpecialPriceSetup prices_;
};
