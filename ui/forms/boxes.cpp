#include "ui/forms/boxes.h"

#include "core/database.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/tfdialog.h"
#include "ui/forms/tfinputmsg.h"

#include <cassert>

namespace {

BoxAnswerer answerInstead;

int Show(BoxKind kind, const QString &text)
{
    assert(!Transaction::IsOpen()); // nobody may wait for an operator while rows are locked
    return answerInstead ? answerInstead(kind, text) : TFdialog(kind, text).exec();
}

} // namespace

void AnswerBoxesWith(BoxAnswerer answerer) { answerInstead = std::move(answerer); }

void ShowMessageBox(const QString &text) { Show(BoxKind::Message, text); }
int ShowConfirmBox(const QString &text) { return Show(BoxKind::Confirm, text); }
int ShowCautionBox(const QString &text) { return Show(BoxKind::Caution, text); }
int ShowYesNoCancelBox(const QString &text) { return Show(BoxKind::YesNoCancel, text); }

int InputTextBox(const QString &prompt, const QString &title, QString &value)
{
    auto *field = new TextEdit(value, 20);
    field->setObjectName("ed_String");
    TfInputMsg box(prompt, title, field);
    if (box.exec() != QDialog::Accepted) return 0;
    const QString old = std::exchange(value, field->Value());
    return value.isEmpty() || value == old ? 1 : 2;
}

int InputMoneyBox(const QString &prompt, const QString &title, Money &amount)
{
    auto *field = new MoneyEdit(amount);
    field->setObjectName("ed_Currency");
    TfInputMsg box(prompt, title, field);
    if (box.exec() != QDialog::Accepted) return 0;
    const Money old = std::exchange(amount, field->Value());
    return amount == old ? 1 : 2;
}

void BoxPrompts::Say(const QString &text) { ShowMessageBox(text); }

bool BoxPrompts::Confirm(const QString &question) { return ShowConfirmBox(question) == 1; }

Answer BoxPrompts::AskYesNoCancel(const QString &question)
{
    const int result = ShowYesNoCancelBox(question);
    return result == 1 ? Answer::Yes : result == 7 ? Answer::No : Answer::Cancel;
}

std::optional<QString> BoxPrompts::AskText(const QString &prompt, const QString &title, const QString &value)
{
    QString text = value;
    return InputTextBox(prompt, title, text) ? std::optional(text) : std::nullopt;
}

std::optional<Money> BoxPrompts::AskMoney(const QString &prompt, const QString &title, Money value)
{
    return InputMoneyBox(prompt, title, value) ? std::optional(value) : std::nullopt;
}
