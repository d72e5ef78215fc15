#pragma once

#include "core/prompts.h"

#include <deque>
#include <functional>

// Plays the operator for a rule: it expects his messages and questions in this order and gives the answers.
// One that nobody expected fails the test, and so does one that never came.
class ScriptedPrompts : public Prompts {
public:
    ~ScriptedPrompts() override;

    // A message or a question; `meanwhile`: what another station does while it is shown.
    void Expect(const QString &text, Answer answer = Answer::Yes, std::function<void()> meanwhile = {});
    void ExpectTyped(const QString &prompt, const QString &typed); // he types an amount

    // Messages that others at work may bring about, or not.
    std::function<bool(const QString &text)> mayCome = [](const QString &) { return false; };

    void Say(const QString &text) override;
    bool Confirm(const QString &question) override;
    Answer AskYesNoCancel(const QString &question) override;
    std::optional<Money> AskMoney(const QString &prompt, const QString &title, Money value) override;
    bool ShowReport(const ReportData &report, ReportOutput output) override;

    struct Report {
        ReportData data;
        ReportOutput output;
    };
    std::vector<Report> reports; // what he was shown or got printed

private:
    struct Step {
        QString text;
        Answer answer = Answer::Cancel;
        QString typed = {};
        std::function<void()> meanwhile = {};
    };
    Step Next(const QString &text);

    std::deque<Step> script_;
};
