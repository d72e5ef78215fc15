#pragma once

#include "rules/tables/open_bills.h"
#include "ui/forms/edit_dialog.h"

class QCheckBox;

// What a guest has paid in advance. The amount replaces the one that was paid in the same way before.
class tfdeposit : public EditDialog {
public:
    tfdeposit(OpenBills &bills, const OpenBill &bill);

    bool PrintsReceipt() const;

private:
    bool isTyped_ = false; // the amount, by the operator
    QCheckBox *printsReceipt_;
};
