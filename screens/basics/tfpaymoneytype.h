#pragma once

#include "rules/catalogue/payment_methods.h"
#include "ui/forms/edit_dialog.h"

// One way to pay.
class tfpaymoneytype : public EditDialog {
public:
    tfpaymoneytype(PaymentMethods &methods, const Row *row); // no row: a new one
};
