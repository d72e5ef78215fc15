#pragma once

#include "screens/front/accounts/accounts_form.h"

// The settled bills: to look at, to print again, to reverse or to delete.
class TFbillmanage : public AccountsForm {
public:
    explicit TFbillmanage(tdm &dm);

    ReportPage &Page() { return *page_; }

private:
    ListDescription Description() const;
    void OnCurrent(void (TFbillmanage::*command)(const Row &settlement));
    void Reverse(const Row &settlement);
    void Delete(const Row &settlement);
    void Reprint(const Row &settlement);
    void View(const Row &settlement);

    SettledBills bills_;
    ReportPage *page_;
};

void ShowBillManage();
