#pragma once

#include "frontdesk/settlement/till_dialog.h"
#include "rules/settlement/settlement_commands.h"

// How much of the bill a member will pay later.
class TFsettlement_hangup : public TillDialog {
public:
    explicit TFsettlement_hangup(const ChargeTask &task);

    std::optional<Payment> Run();

private:
    Payment entered_;
};
