#pragma once

#include "rules/settlement/settlement_commands.h"
#include "ui/forms/answer_dialog.h"
#include "ui/forms/till_dialog.h"

// How much of the bill a member will pay later.
class TFsettlement_hangup : public AnswerDialog<Payment, TillDialog> {
public:
    explicit TFsettlement_hangup(const ChargeTask &task);
};
