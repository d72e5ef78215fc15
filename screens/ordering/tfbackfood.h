#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/edit_dialog.h"

// Guests give a dish back: how much of it, and why.
class tfbackfood : public EditDialog {
public:
    explicit tfbackfood(const ReturnTask &task);

    std::optional<DishReturn> Run();

private:
    DishReturn entered_;
};
