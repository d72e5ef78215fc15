#pragma once

#include "rules/office/guest_deposits.h"
#include "ui/forms/edit_dialog.h"

class Grid;

// Takes goods in that are kept for a guest. Its key is the deposit's number.
class tfgoodssavelong : public EditDialog {
public:
    explicit tfgoodssavelong(GuestDeposits &deposits);

    bool PrintsReceipt() const { return receipt_->Value(); }

private:
    QWidget *MakeCatalogue(Rows items);
    QWidget *MakeList();
    void AddItem();
    void ChangeItem();
    void RemoveItem();

    TickEdit *receipt_;
    Grid *catalogue_, *list_;
};
