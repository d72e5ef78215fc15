#pragma once

#include "rules/ordering/order_line.h"
#include "ui/forms/edit_dialog.h"

// Why the guests needn't pay for a dish.
class tfinputwhy : public EditDialog {
public:
    explicit tfinputwhy(const OrderLine &line);
    // Run() gives the reason.
};
