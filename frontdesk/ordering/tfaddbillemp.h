#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/edit_dialog.h"

// Who took the order of a dish, or of all dishes on the bill.
class tfaddbillemp : public EditDialog {
public:
    explicit tfaddbillemp(const OrderLine &line);

    std::optional<OrderingEmployee> Run();

private:
    const Rows employees_;
    OrderingEmployee entered_;
};
