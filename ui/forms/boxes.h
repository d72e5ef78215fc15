#pragma once

#include "core/prompts.h"

#include <QString>

#include <functional>

// The one door for boxes. "<br>" breaks the line, [a name] is red; <RED> … </C>, <B> … </F> as in every message of the suite.
void ShowMessageBox(const QString &text);
int ShowConfirmBox(const QString &text);     // 1 confirmed, 2 cancelled
int ShowCautionBox(const QString &text);     // the same, but Enter cancels
int ShowYesNoCancelBox(const QString &text); // 1 yes, 7 no, 2 cancel

// 0 cancelled; 1 confirmed, unchanged or empty; 2 confirmed with a new value. The value becomes what was confirmed.
int InputTextBox(const QString &prompt, const QString &title, QString &value);
int InputMoneyBox(const QString &prompt, const QString &title, Money &amount);

// The same boxes for rules.
class BoxPrompts : public Prompts {
public:
    void Say(const QString &text) override;
    bool Confirm(const QString &question) override;
    Answer AskYesNoCancel(const QString &question) override;
    std::optional<QString> AskText(const QString &prompt, const QString &title, const QString &value) override;
    std::optional<Money> AskMoney(const QString &prompt, const QString &title, Money value) override;
};

// Tests answer in the operator's place: what they install here is asked instead of showing a box.
// It gets the text and gives the result of the box.
enum class BoxKind { Message, Confirm, Caution, YesNoCancel };
using BoxAnswerer = std::function<int(BoxKind kind, const QString &text)>;
void AnswerBoxesWith(BoxAnswerer answerer);
