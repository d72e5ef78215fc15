#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/answer_dialog.h"

// Guests give a dish back: how much of it, and why.
class tfbackfood : public AnswerDialog<DishReturn> {
public:
    explicit tfbackfood(const ReturnTask &task);
};
