#pragma once

#include "rules/settlement/settlement.h"
#include "ui/forms/money_edit.h"

#include <QWidget>

class Grid;
class QBoxLayout;
class QCheckBox;
class ShownText;

// How the guests pay. Cash is typed here, all else has its dialog. Each front desk lays the parts out in its own way.
class PaymentPanel : public QWidget {
public:
    std::function<void()> onCash;                // another amount of it has been taken into the settlement
    std::function<void()> onEnter;               // in the cash box
    std::function<void(Tender tender)> onTender; // its button was pressed

    void ShowPayments();
    void GoToCash(); // selected: the first digit replaces it
    void ClearCash();

protected:
    enum OpenAmounts { FactsOneBelowTheOther, FactsSideBySide }; // what is still due, and the change

    explicit PaymentPanel(Settlement &settlement) : settlement_(settlement) {}

    QLayout *MakeCash(const QString &word, OpenAmounts amounts);
    QWidget *MakeTenders();
    QWidget *MakeDetails();
    void AddTicks(QBoxLayout &ticks); // invoice and vouchers
    QLayout *MakeNote();
    MoneyEdit &Cash() const { return *cash_; }

private:
    void OfferWays(); // those of the settlement: a button for each
    using Record = std::optional<Payment> Settlement::*;
    QCheckBox *MakeTick(const char *name, const QString &caption, Record record,
                        std::function<std::optional<Payment>()> ask);

    Settlement &settlement_;
    MoneyEdit *cash_;
    QWidget *tenders_;
    PaymentWays offered_;
    std::vector<std::pair<Tender, ShownText *>> paid_;
    std::vector<std::pair<Record, QCheckBox *>> records_;
    ShownText *remaining_, *change_;
    Grid *details_;
};
