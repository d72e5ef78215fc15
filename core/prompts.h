#pragma once

#include "core/money.h"

#include <optional>

enum class Answer { Yes, No, Cancel };

// How a rule tells or asks the operator. Programs show boxes, tests follow a script.
class Prompts {
public:
    virtual ~Prompts() = default;
    virtual void Say(const QString &text) = 0;
    virtual bool Confirm(const QString &question) = 0;
    virtual Answer AskYesNoCancel(const QString &question) = 0;
    virtual std::optional<QString> AskText(const QString &prompt, const QString &title, const QString &value) = 0;
    virtual std::optional<Money> AskMoney(const QString &prompt, const QString &title, Money value) = 0;
};
