#pragma once

#include "screens/settlement/settlement_screen.h"

namespace tapfront {

// The settlement screen for fingers. Every bill that is settled here is printed.
class tfsettlement : public SettlementScreen {
public:
    tfsettlement(tdm &dm, const QString &bill);

protected:
    LastWord AskToSettle() override;

private:
    QLayout *MakeCommands();

    QWidget *keys_; // and what else is paid with
};

} // namespace tapfront
