#include "ui/forms/entry_fields.h"

#include "ui/forms/commands.h"
#include "ui/forms/number_validator.h"
#include "ui/theme/theme.h"

#include <QAction>
#include <QCalendarWidget>
#include <QKeyEvent>

TextEdit::TextEdit(const QString &value, int mostCharacters)
{
    setMaxLength(mostCharacters);
    setText(value.trimmed());
}

MemoEdit::MemoEdit(const QString &value, int mostCharacters) : QPlainTextEdit(value.trimmed()), mostCharacters_(mostCharacters)
{
    setTabChangesFocus(true);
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

std::vector<Option> OptionsOf(const Rows &rows, const char *code, const char *name)
{
    std::vector<Option> options;
    for (const Row &row : rows) options.push_back({row.Trimmed(code), row.Trimmed(name)});
    return options;
}

ChoiceEdit::ChoiceEdit(const std::vector<Option> &options, const QString &code)
{
    SetOptions(options);
    SetValue(code);
}

void ChoiceEdit::SetOptions(const std::vector<Option> &options)
{
    const QVariant chosen = currentData(); // invalid without a choice, which isn't the choice of an empty code
    clear();
    for (const Option &option : options) addItem(option.name, option.code);
    setCurrentIndex(chosen.isValid() ? findData(chosen) : -1);
}

PickEdit::PickEdit(const Option &value, std::function<std::optional<Option>()> pick) : pick_(std::move(pick))
{
    setReadOnly(true);
    connect(addAction(ThemeIcon("edit-find"), TrailingPosition), &QAction::triggered, this, [this] { Pick(); });
    SetValue(value);
}

void PickEdit::SetValue(const Option &value)
{
    code_ = value.code;
    setText(value.name);
}

void PickEdit::Pick()
{
    RunCommand([this] {
        if (const auto picked = pick_()) SetValue(*picked);
    });
}

void PickEdit::keyPressEvent(QKeyEvent *event)
{
    if (event->text().isEmpty() || !event->text().front().isPrint()) return QLineEdit::keyPressEvent(event);
    Pick();
}

void PickEdit::mousePressEvent(QMouseEvent *event)
{
    QLineEdit::mousePressEvent(event);
    Pick();
}
