#pragma once

#include "screens/settlement/payment_panel.h"

namespace tapfront {

// How the guests pay: the cash box, and under it the keys, the other tenders or what has been paid with them.
class TenderPages : public PaymentPanel {
public:
    explicit TenderPages(Settlement &settlement);

    // Remark, invoice and vouchers: the window has more room for them elsewhere.
    QWidget *Extras() const { return extras_; }

    QWidget *Pages() const { return pages_; }

private:
    void AddPages(QBoxLayout &page);

    QWidget *extras_, *pages_;
};

} // namespace tapfront
