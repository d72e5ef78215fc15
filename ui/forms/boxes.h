#pragma once

#include "core/prompts.h"

#include <QString>

#include <functional>

class QWidget;

enum class BoxAnswer { Confirmed = 1, Cancelled = 2, No = 7 };        // "yes" confirms
enum class InputResult { Cancelled = 0, Unchanged = 1, Changed = 2 }; // an empty text counts as unchanged

// The one door for boxes. "<br>" breaks the line, [a name] is red; <RED> … </C>, <B> … </F> as in every message of the
// suite.
void ShowMessageBox(const QString &text, const QString &caption = {});
void ShowSuccessBox(const QString &text, const QString &caption = {});
// `over` is the part of the window below that it may cover.
BoxAnswer ShowConfirmBox(const QString &text, const QString &caption = {}, const QWidget *over = nullptr);
BoxAnswer ShowYesNoCancelBox(const QString &text, const QString &caption = {});
BoxAnswer ShowUnlikelyBox(const QString &text, const QString &caption = {}); // the same, but Enter says no

// Enter cancels these.
BoxAnswer ShowCautionBox(const QString &text, const QString &caption = {});       // what can't be undone
BoxAnswer ShowLeaveBox(const QString &text, const QString &caption = {});         // whether to leave the program
BoxAnswer ShowLeaveOrLogOutBox(const QString &text, const QString &caption = {}); // "yes" leaves, "no" logs out

// A box without a caption of its own, also that of a rule or an error, takes the one set for the window below it; else
// "系统提示".
void SetBoxCaption(QWidget &window, const QString &caption);

// The value becomes what was confirmed.
InputResult InputTextBox(const QString &prompt, const QString &title, QString &value);
InputResult InputMoneyBox(const QString &prompt, const QString &title, Money &amount);

// The same boxes for rules.
class BoxPrompts : public Prompts {
public:
    void Say(const QString &text) override;
    void SaySuccess(const QString &text) override;
    bool Confirm(const QString &question) override;
    bool ConfirmIrreversible(const QString &question) override;
    bool ConfirmLeaving(const QString &question) override;
    Answer AskYesNoCancel(const QString &question) override;
    Answer AskUnlikely(const QString &question) override;
    std::optional<Money> AskMoney(const QString &prompt, const QString &title, Money value) override;
    bool ShowReport(const ReportData &report, ReportOutput output) override;
};

// Report templates are built on the boxes, so the program's start says who shows them.
using ReportShower = std::function<bool(const ReportData &report, ReportOutput output)>;
void ShowReportsWith(ReportShower shower);

// Tests answer in the operator's place: what they install here is asked instead of showing a box.
// It gets the text and gives the result of the box.
enum class BoxKind { Message, Success, Confirm, YesNoCancel, Unlikely, Caution, Leave, LeaveOrLogOut };
constexpr bool IsQuestion(BoxKind kind) { return kind != BoxKind::Message && kind != BoxKind::Success; }
using BoxAnswerer = std::function<BoxAnswer(BoxKind kind, const QString &text)>;
void AnswerBoxesWith(BoxAnswerer answerer);
