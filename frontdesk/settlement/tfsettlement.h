#pragma once

#include "rules/settlement/settlement_commands.h"
#include "screens/settlement/guest_display.h"
#include "ui/forms/tfbaseform.h"

class FactsPanel;
class QBoxLayout;
class QTimer;
class SettlementLines;
class SettlementTotals;
class TenderPanel;

// The settlement screen: what the guests had, what they owe and how they pay. Nothing is stored before the last question.
class tfsettlement : public TFbaseform {
public:
    // Settles the bill with its whole group, and does what follows. The caller holds their tables.
    static void Settle(tdm &dm, const QString &bill);

    tfsettlement(tdm &dm, const QString &bill);

private:
    QWidget *MakeHead();
    QLayout *MakeCommands();
    void Do(const std::function<SettlementChange()> &command);
    void ShowSettlement(); // after every change,
    void ShowPayments();   // of payments only
    void Commit();
    void LoadAgain();

    tdm &dm_;
    const QString BillNo_;
    Settlement settlement_;
    const SettlementDialogs dialogs_;
    SettlementCommands commands_;
    const GuestDisplay display_;
    FactsPanel *facts_; // of the bill and of who pays
    SettlementLines *lines_;
    SettlementTotals *totals_;
    TenderPanel *tenders_;
    QTimer *announcement_;
    bool printsBill_ = false;
};
