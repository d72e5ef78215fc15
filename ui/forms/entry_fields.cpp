/*
 * Each field turns a stored value into something to edit and hands it back in one fixed form:
 * trimmed text, "HH:mm", "yyyy-MM-dd" or a code. The text fields raise their length limit to fit
 * what they are given, so loading a long stored value doesn't cut it. ChoiceEdit and PickEdit show
 * a name but keep the code and the row's id behind it, and both hand them out as a SeenRow.
 * SelectClickedSection is applied to the date and time fields before their formats are set.
 */
#include "ui/forms/entry_fields.h"

#include "core/clock.h"
#include "ui/forms/click_selects.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QAction>
#include <QKeyEvent>
#include <QTimer>

TextEdit::TextEdit(const QString &value, int mostCharacters) : mostCharacters_(mostCharacters) { SetValue(value); }

void TextEdit::SetValue(const QString &value)
{
    const QString text = value.trimmed();
    // QLineEdit cuts a text at its greatest length, so the limit has to grow before setText. With
    // a limit of 30 and a stored text of 42 characters it becomes 42; a shorter value set later
    // brings it back to 30.
    setMaxLength(std::max(mostCharacters_, int(text.size())));
    setText(text);
    if (!hasFocus()) home(false); // a long one shows its beginning
}

QVariant CodeEdit::inputMethodQuery(Qt::InputMethodQuery query) const
{
    return query == Qt::ImEnabled ? false : TextEdit::inputMethodQuery(query);
}

MemoEdit::MemoEdit(const QString &value, int mostCharacters)
    : QPlainTextEdit(value.trimmed()), mostCharacters_(std::max(mostCharacters, int(value.trimmed().size())))
{
    setTabChangesFocus(true);
    // QPlainTextEdit has no length limit of its own, so the excess is cut after each change.
    // setPlainText sends textChanged again; that inner call finds the text at the limit and
    // returns, which ends the recursion. What is cut is the end of the text, even if somebody
    // typed in the middle.
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        const QString text = toPlainText();
        if (text.size() <= mostCharacters_) return;
        setPlainText(text.left(mostCharacters_));
        moveCursor(QTextCursor::End);
    });
}

QSize MemoEdit::sizeHint() const { return {240, fontMetrics().lineSpacing() * 3 + 16}; }

NumberEdit::NumberEdit(int value) : NumberField(0) { SetValue(value); }

// Only the first five characters count, so seconds may follow: "08:30:00" is read as 08:30.
TimeEdit::TimeEdit(const QString &value) : QTimeEdit(QTime::fromString(value.left(5), "HH:mm"))
{
    SelectClickedSection(*this);
    setDisplayFormat("HH:mm");
    setButtonSymbols(NoButtons);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QString ClockTime() { return Now().time().toString("HH:mm"); }

// A time behind the day is dropped: "2024-05-01 18:20" is read as 2024-05-01.
DateEdit::DateEdit(const QString &value)
    : QDateEdit(value.isEmpty() ? Today() : QDate::fromString(value.left(10), "yyyy-MM-dd"))
{
    SelectClickedSection(*this);
    setDisplayFormat("yyyy-MM-dd");
    setCalendarPopup(true);
    if (!value.isEmpty()) return;

    // A window may stay open over night: today moves on with the day, until somebody chooses another one.
    auto *day = new QTimer(this);
    // The lambda keeps the day it last took for today. Opened on 2024-05-01, the first tick after
    // midnight compares the field with that day and moves it to 2024-05-02; if it shows 2024-05-10
    // by then, it is left alone. The timer belongs to the field and ends with it.
    connect(day, &QTimer::timeout, this, [this, today = date()]() mutable {
        const QDate shown = std::exchange(today, Today());
        if (date() == shown) setDate(today);
    });
    day->start(std::chrono::minutes(1));
}

// Rows without an "id" column give options with the id 0, which ChoiceEdit takes as "no row known"
// and then compares codes alone.
std::vector<Option> OptionsOf(const Rows &rows, const char *code, const char *name)
{
    std::vector<Option> options;
    for (const Row &row : rows) options.push_back({row.Trimmed(code), row.Trimmed(name), row.Has("id") ? row.Id() : 0});
    return options;
}

ChoiceEdit::ChoiceEdit(const std::vector<Option> &options, const QString &code)
{
    SetOptions(options);
    SetValue(code);
}

// The choice is read before clear(), which would lose it, and looked up again by its code. If the
// code now belongs to another row, the choice is dropped: "A1" with id 7 doesn't become "A1" with
// id 9. The index is set in every case, because a combo box chooses its first item by itself when
// it is filled.
void ChoiceEdit::SetOptions(const std::vector<Option> &options)
{
    const QVariant chosen = currentData(); // invalid without a choice, which isn't the choice of an empty code
    const qint64 id = Chosen().id;
    clear();
    for (const Option &option : options) {
        addItem(option.name, option.code);
        setItemData(count() - 1, option.id, idRole);
    }
    const int same = chosen.isValid() ? findData(chosen) : -1;
    const bool isAnother = id != 0 && itemData(same, idRole).toLongLong() != id; // which has drawn its code
    setCurrentIndex(isAnother ? -1 : same);
}

// Only the width is bounded; the height stays as the style wants it.
QSize ChoiceEdit::sizeHint() const { return QComboBox::sizeHint().boundedTo({300, QWIDGETSIZE_MAX}); }

QSize ChoiceEdit::minimumSizeHint() const { return QComboBox::minimumSizeHint().boundedTo({180, QWIDGETSIZE_MAX}); }

PickEdit::PickEdit(const Option &value, std::function<std::optional<Option>()> pick) : pick_(std::move(pick))
{
    setReadOnly(true);
    setProperty("role", "pick"); // it doesn't look as if it were locked
    connect(addAction(ThemeIcon("search"), TrailingPosition), &QAction::triggered, this, [this] { Pick(); });
    SetValue(value);
}

// The name is only for show. Value() and Chosen() read chosen_, so both have to change together
// here.
void PickEdit::SetValue(const Option &value)
{
    chosen_ = {value.code, value.id};
    setText(value.name);
    home(false);
}

void PickEdit::Pick()
{
    // An empty result of pick_ leaves the earlier choice as it was.
    RunCommand([this] {
        if (const auto picked = pick_()) SetValue(*picked);
    });
}

void PickEdit::keyPressEvent(QKeyEvent *event)
{
    // Keys without printable text, such as Tab, the arrows or control characters, keep their usual
    // effect, so the focus can still move on.
    if (event->text().isEmpty() || !event->text().front().isPrint()) return QLineEdit::keyPressEvent(event);
    Pick();
}

void PickEdit::mousePressEvent(QMouseEvent *event)
{
    QLineEdit::mousePressEvent(event);
    Pick();
}
