#pragma once

#include "rules/settlement/settlement.h"

#include <QGroupBox>

class FactsPanel;
class QToolButton;
class ShownText;

// From the price of everything to the amount due, which one reads from afar.
class SettlementTotals : public QGroupBox {
public:
    explicit SettlementTotals(const Settlement &settlement);

    void ShowTotals();

private:
    QToolButton *MakeBreakdown(); // of the discounts

    const Settlement &settlement_;
    ShownText *gross_, *deposit_, *discounts_, *charged_, *covered_, *due_;
    FactsPanel *facts_;
};
