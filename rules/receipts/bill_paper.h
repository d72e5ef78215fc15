#pragma once

#include "core/station_settings.h"
#include "rules/receipts/detail_lines.h"
#include "rules/receipts/guest_receipt.h"

// What the top of a bill says. A "*" isn't known yet.
struct BillHead {
    QString number = "*", tables, waiters;
    int guests = 0;
    QString arrival, cashier = "*";
};

// A bill on its way to the paper, from top to bottom.
class BillPaper : public GuestReceipt {
public:
    BillPaper(const Settings &printer, const ReceiptStyle &style)
        : GuestReceipt(printer, style.xpys2_kd, PrinterIni::billOpensDrawer.In(printer)), printer_(printer), style_(style)
    {
    }

    void Head(const BillHead &head);
    void Dishes(const std::vector<ReceiptLine> &lines, const DetailSetting &setting, bool ruleBelowHeadings = true);
    void Sums(Money consumption, Money discounts, Money due, Money prepaid = {});
    void Payment(const Row &settlement); // of c_bkjz, with the member's card number
    void Finish(const QString &emptyLine = {});

private:
    void AtRight(const QString &text);

    const Settings &printer_;
    const ReceiptStyle style_;
};
