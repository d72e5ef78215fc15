/*
 * Sets up the input widgets of the dialogs: each constructor turns a stored value into what is
 * shown and limits what can be typed. Stored texts are trimmed, and times and dates are cut to the
 * part that the field edits.
 */
#include "ui/entry_fields.h"

#include "ui/number_validator.h"

#include <QCalendarWidget>

TextEdit::TextEdit(const QString &value, int mostCharacters)
{
    setMaxLength(mostCharacters);
    setText(value.trimmed());
}

MemoEdit::MemoEdit(const QString &value, int mostCharacters) : QPlainTextEdit(value.trimmed()), mostCharacters_(mostCharacters)
{
    setTabChangesFocus(true);
    // QPlainTextEdit has no length limit of its own. setPlainText fires textChanged again, but the
    // text then fits and the inner call returns at once. It also resets the cursor, hence the move
    // to the end.
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        const QString text = toPlainText();
        if (text.size() <= mostCharacters_) return;
        setPlainText(text.left(mostCharacters_));
        moveCursor(QTextCursor::End);
    });
}

QSize MemoEdit::sizeHint() const { return {240, fontMetrics().lineSpacing() * 3 + 16}; }

NumberEdit::NumberEdit(int value)
{
    setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setInputMethodHints(Qt::ImhDigitsOnly);
    setValidator(new NumberValidator(0, false, this));
    setText(QString::number(value));
}

// Seconds are cut off before parsing: 18:30:00 is read as 18:30.
TimeEdit::TimeEdit(const QString &value) : QTimeEdit(QTime::fromString(value.left(5), "HH:mm"))
{
    setDisplayFormat("HH:mm");
    setButtonSymbols(NoButtons);
}

QString ClockTime() { return QTime::currentTime().toString("HH:mm"); }

DateEdit::DateEdit(const QString &value)
    : QDateEdit(value.isEmpty() ? QDate::currentDate() : QDate::fromString(value.left(10), "yyyy-MM-dd"))
{
    setDisplayFormat("yyyy-MM-dd");
    setCalendarPopup(true);
    calendarWidget()->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
}

ChoiceEdit::ChoiceEdit(const std::vector<Option> &options, const QString &code)
{
    SetOptions(options);
    SetValue(code);
}

void ChoiceEdit::SetOptions(const std::vector<Option> &options)
{
    // Read before clear() drops the choice, so that it survives a new list that still offers its
    // code.
    const QString code = Value();
    clear();
    for (const Option &option : options) addItem(option.name, option.code);
    SetValue(code);
}
