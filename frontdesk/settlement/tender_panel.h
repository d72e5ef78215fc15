#pragma once

#include "rules/settlement/settlement.h"

#include <QGroupBox>

class Grid;
class MoneyEdit;
class QCheckBox;
class QGridLayout;
class ShownText;

// How the guests pay. Cash is typed here, all else has its dialog.
class TenderPanel : public QGroupBox {
public:
    explicit TenderPanel(Settlement &settlement);

    std::function<void()> onCash;                // another amount of it has been taken into the settlement
    std::function<void()> onEnter;               // in the cash box
    std::function<void(Tender tender)> onTender; // its button was pressed

    void ShowPayments();
    void GoToCash(); // selected: the first digit replaces it
    void ClearCash();

private:
    void AddCash(QGridLayout *rows);
    QWidget *MakeTenders();
    QWidget *MakeDetails();
    QLayout *MakeTicks();
    using Record = std::optional<Payment> Settlement::*;
    QCheckBox *MakeTick(const char *name, const QString &caption, Record record, std::function<std::optional<Payment>()> ask);

    Settlement &settlement_;
    MoneyEdit *cash_;
    std::vector<std::pair<Tender, ShownText *>> paid_;
    std::vector<std::pair<Record, QCheckBox *>> records_;
    ShownText *remaining_, *change_;
    QWidget *tenders_;
    Grid *details_;
};
