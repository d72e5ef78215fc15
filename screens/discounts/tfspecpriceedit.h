#pragma once

#include "rules/catalogue/special_price_setup.h"
#include "ui/forms/edit_dialog.h"

// One special price, and when it holds.
class tfspecpriceedit : public EditDialog {
public:
    tfspecpriceedit(Database &db, const SpecialPrice &old, const QString &menuName,
                    const Row &dish); // its name and own prices

private:
    std::vector<TickEdit *> AddWeekdays(const QString &ticked);

    SpecialPriceSetup prices_;
};
