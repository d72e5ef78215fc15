#pragma once

#include "screens/settlement/payment_panel.h"

// All ways to pay in one column; a tick shows what has been paid in place of the buttons.
class TenderPanel : public PaymentPanel {
public:
    explicit TenderPanel(Settlement &settlement);
};
