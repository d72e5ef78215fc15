#pragma once

#include "rules/accounts/repayments.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/tfbaseform.h"

class FactsPanel;
class Grid;
class ShownText;
class TextEdit;
class TickEdit;

// Takes a member's money for bills that he owes.
class tfpayment_pay : public TFbaseform {
public:
    tfpayment_pay(tdm &dm, Repayment repayment);

private:
    QWidget *MakeHead();
    QWidget *MakeTenders();
    QWidget *MakePayment();
    void EnterTender(const PaymentWay &way);
    void Waive();
    void Recalc();
    void GoToCash();
    void CommitRepayment();

    tdm &dm_;
    Repayments repayments_;
    Repayment repayment_;
    FactsPanel *head_;
    MoneyEdit *cash_;
    std::vector<std::pair<Tender, ShownText *>> paid_;
    ShownText *remaining_, *change_;
    Grid *details_;
    TextEdit *note_;
    TickEdit *prints_;
};
