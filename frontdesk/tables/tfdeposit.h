#pragma once

#include "rules/tables/open_bills.h"
#include "ui/edit_dialog.h"

// What a guest has paid in advance. The amount replaces the one before.
class tfdeposit : public EditDialog {
public:
    tfdeposit(OpenBills &bills, const OpenBill &bill);
};
