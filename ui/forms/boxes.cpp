/*
 * Turns each kind of question into a modal box and its result into the answer that callers expect.
 * The message and question functions all go through Show, which picks the caption and lets an
 * installed answerer reply instead; the two input boxes run their own dialog and don't ask it.
 * BoxPrompts offers the same functions to rules. The answerer and the report shower are shared by
 * the whole program and stay until they are replaced.
 */
#include "ui/forms/boxes.h"

#include "core/database.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/tfdialog.h"
#include "ui/forms/tfinputmsg.h"
#include "ui/touch/touch_screen.h"

#include <QApplication>

#include <cassert>

namespace {

// While this is empty, real boxes are shown; installing an empty function brings them back.
BoxAnswerer answerInstead;
// Must be set before the first ShowReport: calling an empty std::function throws.
ReportShower showReport;

constexpr const char *boxCaption = "boxCaption";

// A modal window goes before the active one. A window without the property gives an empty string,
// which leads to the general caption, as does having no window at all.
QString UsualCaption()
{
    const QWidget *below = QApplication::activeModalWidget();
    if (!below) below = QApplication::activeWindow();
    const QString caption = below ? below->property(boxCaption).toString() : QString();
    return caption.isEmpty() ? "系统提示" : caption;
}

BoxAnswer Show(BoxKind kind, const QString &text, const QString &caption, const QWidget *over = nullptr)
{
    // Stands before the answerer is asked, so tests trip over an open transaction as well,
    // although no box would wait there.
    assert(!Transaction::IsOpen()); // nobody may wait for an operator while rows are locked
    if (answerInstead) return answerInstead(kind, text);
    TFdialog box(kind, text, caption.isEmpty() ? UsualCaption() : caption);
    if (over) box.StandOver(*over);
    // The dialog's result is cast as it is, so TFdialog has to finish with the numbers of
    // BoxAnswer: 1, 2 or 7.
    return BoxAnswer(box.exec());
}

Answer AnswerOf(BoxAnswer answer)
{
    switch (answer) {
    case BoxAnswer::Confirmed: return Answer::Yes;
    case BoxAnswer::No: return Answer::No;
    // Whatever is neither a yes nor a no counts as cancelled.
    default: return Answer::Cancel;
    }
}

} // namespace

void AnswerBoxesWith(BoxAnswerer answerer) { answerInstead = std::move(answerer); }

void ShowReportsWith(ReportShower shower) { showReport = std::move(shower); }

void SetBoxCaption(QWidget &window, const QString &caption) { window.setProperty(boxCaption, caption); }

void ShowMessageBox(const QString &text, const QString &caption) { Show(BoxKind::Message, text, caption); }
void ShowSuccessBox(const QString &text, const QString &caption) { Show(BoxKind::Success, text, caption); }
BoxAnswer ShowConfirmBox(const QString &text, const QString &caption, const QWidget *over)
{
    return Show(BoxKind::Confirm, text, caption, over);
}
BoxAnswer ShowYesNoCancelBox(const QString &text, const QString &caption)
{
    return Show(BoxKind::YesNoCancel, text, caption);
}
BoxAnswer ShowUnlikelyBox(const QString &text, const QString &caption)
{
    return Show(BoxKind::Unlikely, text, caption);
}
BoxAnswer ShowCautionBox(const QString &text, const QString &caption) { return Show(BoxKind::Caution, text, caption); }
BoxAnswer ShowLeaveBox(const QString &text, const QString &caption) { return Show(BoxKind::Leave, text, caption); }
BoxAnswer ShowLeaveOrLogOutBox(const QString &text, const QString &caption)
{
    return Show(BoxKind::LeaveOrLogOut, text, caption);
}

InputResult InputTextBox(const QString &prompt, const QString &title, QString &value)
{
    auto *field = new TextEdit(value, 20);
    field->setObjectName("ed_String");
    TfInputMsg box(prompt, title, field);
    if (box.exec() != QDialog::Accepted) return InputResult::Cancelled;
    // The value is replaced even when Unchanged is returned: clearing "A" leaves value empty and
    // still gives Unchanged. On cancelling it isn't touched.
    const QString old = std::exchange(value, field->Value());
    return value.isEmpty() || value == old ? InputResult::Unchanged : InputResult::Changed;
}

InputResult InputMoneyBox(const QString &prompt, const QString &title, Money &amount)
{
    auto *field = IsTouchScreen() ? new MoneyEdit(amount, 0) : new MoneyEdit(amount);
    field->setObjectName("ed_Currency");
    TfInputMsg box(prompt, title, field);
    if (box.exec() != QDialog::Accepted) return InputResult::Cancelled;
    // Compared as amounts, so typing the same sum in another way is no change.
    const Money old = std::exchange(amount, field->Value());
    return amount == old ? InputResult::Unchanged : InputResult::Changed;
}

void BoxPrompts::Say(const QString &text) { ShowMessageBox(text); }

void BoxPrompts::SaySuccess(const QString &text) { ShowSuccessBox(text); }

bool BoxPrompts::Confirm(const QString &question) { return ShowConfirmBox(question) == BoxAnswer::Confirmed; }

bool BoxPrompts::ConfirmIrreversible(const QString &question)
{
    return ShowCautionBox(question) == BoxAnswer::Confirmed;
}

bool BoxPrompts::ConfirmLeaving(const QString &question) { return ShowLeaveBox(question) == BoxAnswer::Confirmed; }

Answer BoxPrompts::AskYesNoCancel(const QString &question) { return AnswerOf(ShowYesNoCancelBox(question)); }

Answer BoxPrompts::AskUnlikely(const QString &question) { return AnswerOf(ShowUnlikelyBox(question)); }

std::optional<Money> BoxPrompts::AskMoney(const QString &prompt, const QString &title, Money value)
{
    // value is this function's own copy, which the box overwrites. An unchanged amount is an
    // answer too; only cancelling gives nothing.
    return InputMoneyBox(prompt, title, value) == InputResult::Cancelled ? std::nullopt : std::optional(value);
}

bool BoxPrompts::ShowReport(const ReportData &report, ReportOutput output)
{
    // The same rule as in Show, needed here because a report doesn't pass through it and its
    // preview may wait for the operator.
    assert(!Transaction::IsOpen());
    return showReport(report, output);
}
