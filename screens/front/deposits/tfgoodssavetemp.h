#pragma once

#include "rules/office/guest_deposits.h"
#include "ui/forms/edit_dialog.h"

// Takes a guest's belongings in. Its key is the deposit's number.
class tfgoodssavetemp : public EditDialog {
public:
    explicit tfgoodssavetemp(GuestDeposits &deposits);

    bool PrintsReceipt() const { return receipt_->Value(); }

private:
    TickEdit *receipt_;
};
