#pragma once

#include "rules/office/guest_deposits.h"
#include "rules/receipts/deposit_receipts.h"
#include "ui/lists/report_screen.h"

// What the two pages of the deposit desk have in common.
class DepositPage : public ReportScreen {
protected:
    // `states` stand in the order of the rule's own. The list's key is the deposit's number.
    DepositPage(tdm &dm, const QString &title, const QStringList &states, ReportPage::List list);

    virtual void TakeIn() = 0;
    virtual void TakeOut() = 0;
    virtual void Remove() = 0;
    void ShowNew(DepositKind kind, const QString &number, bool printsReceipt);

    tdm &dm_;
    GuestDeposits deposits_;
};
