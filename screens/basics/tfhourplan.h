#pragma once

#include "rules/catalogue/hour_plans.h"
#include "ui/forms/edit_dialog.h"

// What a dish costs that is charged by the hour.
class tfhourplan : public EditDialog {
public:
    tfhourplan(HourPlans &plans, const Row *row); // no row: a new one

private:
    QuantityEdit *AddStep(const QString &caption, Quantity minutes); // "点单后 60 分钟内按"
    MoneyEdit *AddPrice(QWidget *minutes, const QString &between, Money price, const QString &after); // "… 30 元收费"
};
