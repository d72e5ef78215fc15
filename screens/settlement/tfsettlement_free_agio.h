#pragma once

#include "rules/settlement/settlement_commands.h"
#include "ui/forms/answer_dialog.h"
#include "ui/forms/till_dialog.h"

// An amount of the bill that the guests needn't pay, and why.
class tfsettlement_free_agio : public AnswerDialog<Payment, TillDialog> {
public:
    explicit tfsettlement_free_agio(const WaiverTask &task);
};
