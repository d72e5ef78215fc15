/*
 * Checks what a rule says and asks against a script: Expect and ExpectTyped append steps, and a
 * message or question takes the front one through Next if the texts are equal. Reports stand
 * outside the script and are just collected.
 */
#include "tests/support/scripted_prompts.h"

#include <gtest/gtest.h>

ScriptedPrompts::~ScriptedPrompts()
{
    for (const Step &step : script_) ADD_FAILURE() << "The operator never saw: " << step.text.toStdString();
}

void ScriptedPrompts::Expect(const QString &text, Answer answer, std::function<void()> meanwhile)
{
    script_.push_back({text, answer, {}, std::move(meanwhile)});
}

void ScriptedPrompts::ExpectTyped(const QString &prompt, const QString &typed)
{
    script_.push_back({prompt, Answer::Yes, typed});
}

ScriptedPrompts::Step ScriptedPrompts::Next(const QString &text)
{
    if (script_.empty() || script_.front().text != text) {
        ADD_FAILURE() << "The operator saw: " << text.toStdString()
                      << "\n      instead of: " << (script_.empty() ? "nothing" : script_.front().text.toStdString());
        // After a mismatch the expected step stays in front, and the empty one answers Cancel:
        // Confirm gives false and AskMoney no amount.
        return {};
    }
    const Step step = script_.front();
    // The step is copied and removed first, so meanwhile may change the script or bring up prompts
    // itself.
    script_.pop_front();
    if (step.meanwhile) step.meanwhile();
    return step;
}

void ScriptedPrompts::Say(const QString &text)
{
    // A message that mayCome accepts leaves the script untouched, even if the front step expects
    // it.
    if (!mayCome(text)) Next(text);
}

bool ScriptedPrompts::Confirm(const QString &question) { return Next(question).answer == Answer::Yes; }

Answer ScriptedPrompts::AskYesNoCancel(const QString &question) { return Next(question).answer; }

std::optional<Money> ScriptedPrompts::AskMoney(const QString &prompt, const QString &, Money)
{
    const Step step = Next(prompt);
    return step.answer == Answer::Yes ? std::optional(Money(step.typed)) : std::nullopt;
}

bool ScriptedPrompts::ShowReport(const ReportData &report, ReportOutput output)
{
    reports.push_back({report, output});
    return true;
}
