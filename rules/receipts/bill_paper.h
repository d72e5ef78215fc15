#pragma once

#include "core/station_settings.h"
#include "rules/receipts/detail_lines.h"
#include "rules/receipts/guest_receipt.h"

// What the top of a bill says. A "*" isn't known yet.
struct BillHead {
    QString label = "消费清单"; // what the paper is
    bool isReprint = false;
    QString number = "*", tables, waiters;
    int guests = 0;
    QString arrival, cashier = "*";
};

// A bill on its way to the paper, from top to bottom.
class BillPaper : public GuestReceipt {
public:
    BillPaper(const Settings &printer, const ReceiptStyle &style, bool opensDrawer = false)
        : GuestReceipt(printer, style.width, opensDrawer), printer_(printer), style_(style)
    {
    }

    void Head(const BillHead &head);
    void Dishes(const std::vector<ReceiptLine> &lines, const DetailSetting &setting, bool ruleBelowHeadings = true);
    // With what else was taken off the consumption, by its caption.
    void Sums(Money consumption, Money discounts, Money due,
              const std::vector<std::pair<QString, Money>> &takenOff = {});
    // Of c_bkjz, with the member's card number; the names of the ways to pay in the order of Tender.
    void Payment(const Row &settlement, const QStringList &ways);
    void Finish(const QString &emptyLine = {});

private:
    void AtRight(const QString &text);

    const Settings &printer_;
    const ReceiptStyle style_;
};
