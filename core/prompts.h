#pragma once

#include "core/money.h"
#include "core/report_data.h"

#include <optional>

enum class Answer { Yes, No, Cancel };

// How a rule tells or asks the operator. Programs show boxes, tests follow a script.
class Prompts {
public:
    virtual ~Prompts() = default;
    virtual void Say(const QString &text) = 0;
    virtual bool Confirm(const QString &question) = 0;
    virtual Answer AskYesNoCancel(const QString &question) = 0;
    virtual std::optional<Money> AskMoney(const QString &prompt, const QString &title, Money value) = 0;
    std::optional<Quantity> AskQuantity(const QString &prompt, const QString &title, Quantity value)
    {
        const auto typed = AskMoney(prompt, title, value.As<Money>());
        return typed ? std::optional(typed->As<Quantity>()) : std::nullopt;
    }
    // Whether it was printed or kept as a file. When the template is missing or damaged, the operator has been told.
    virtual bool ShowReport(const ReportData &report, ReportOutput output) = 0;

    // Boxes tell these from the others, a script needn't.
    virtual void SaySuccess(const QString &text) { Say(text); }
    virtual bool ConfirmIrreversible(const QString &question) { return Confirm(question); }  // what can't be undone
    virtual bool ConfirmLeaving(const QString &question) { return Confirm(question); }       // the program
    virtual Answer AskUnlikely(const QString &question) { return AskYesNoCancel(question); } // Enter says no
};
