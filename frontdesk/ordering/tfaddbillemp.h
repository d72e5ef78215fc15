#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/answer_dialog.h"

// Who took the order of a dish, or of all dishes on the bill.
class tfaddbillemp : public AnswerDialog<OrderingEmployee> {
public:
    explicit tfaddbillemp(const OrderLine &line);

private:
    const Rows employees_;
};
