#pragma once

#include "rules/accounts/repayments.h"
#include "screens/front/accounts/accounts_form.h"

// The bills that members owe, and what they have paid off.
class tfpayment_manage : public AccountsForm {
public:
    explicit tfpayment_manage(tdm &dm);

    ReportPage &Debts() { return *debts_; }
    ReportPage &History() { return *history_; }

private:
    ListDescription DebtsDescription() const;
    ListDescription HistoryDescription() const;
    QWidget *MakeDebts();
    QWidget *MakeHistory();
    QWidget *WithButtons(ReportPage *page, QHBoxLayout *bar);
    void Repay();

    Repayments repayments_;
    ReportPage *debts_, *history_;
};

void ShowPaymentManage();
