#pragma once

#include "rules/settlement/settlement_commands.h"
#include "screens/settlement/guest_display.h"
#include "ui/forms/tfbaseform.h"

class FactsPanel;
class PaymentPanel;
class QTimer;
class SettlementLines;
class SettlementTotals;

// What the settlement screens of both front desks do, whatever they look like. Nothing is stored before the last
// question.
class SettlementScreen : public TFbaseform {
public:
    // Settles the bill with its whole group, whose tables the caller holds. Gives back what is left to do without them.
    std::function<void()> Settle();

protected:
    enum class LastWord { NotYet, Settle, SettleAndPrint };

    SettlementScreen(tdm &dm, const QString &bill);

    virtual LastWord AskToSettle() = 0;

    QWidget *MakeHead(int factsInRow);  // of the bill and of who pays
    void Begin(PaymentPanel &payments); // once everything has its place
    void Do(const std::function<SettlementChange()> &command);
    void Pay(Tender tender);
    void CommitSettlement(); // asks the last question, stores it and closes

    tdm &dm_;
    const QString BillNo_;
    Settlement settlement_;
    const SettlementDialogs dialogs_;
    SettlementCommands commands_;
    SettlementLines *lines_;
    SettlementTotals *totals_;

private:
    void ShowSettlement(); // after a change of prices or of the member
    void ShowPayments();   // after a change of payments only
    void LoadAgain();

    const GuestDisplay display_;
    FactsPanel *head_ = nullptr;
    PaymentPanel *payments_ = nullptr;
    QTimer *announcement_;
    bool printsBill_ = false;
};
