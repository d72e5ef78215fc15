#pragma once

#include "screens/settlement/settlement_screen.h"

// The settlement screen: what the guests had, what they owe and how they pay.
class tfsettlement : public SettlementScreen {
public:
    tfsettlement(tdm &dm, const QString &bill);

protected:
    LastWord AskToSettle() override;

private:
    QLayout *MakeCommands();
};
