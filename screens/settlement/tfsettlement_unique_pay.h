#pragma once

#include "rules/settlement/settlement_commands.h"
#include "ui/forms/answer_dialog.h"
#include "ui/forms/till_dialog.h"

// One part of a payment, or something that goes with it: an amount and a note.
class tfsettlement_unique_pay : public AnswerDialog<Payment, TillDialog> {
public:
    enum Record { Invoice, Vouchers };
    explicit tfsettlement_unique_pay(const TenderTask &task);
    tfsettlement_unique_pay(Record record, Money preset);

private:
    struct Captions {
        QString title, amount, note;
    };
    tfsettlement_unique_pay(const Captions &captions, const Payment &preset,
                            std::function<QString(Money amount)> whyNot);
};
