/*
 * Tells a reader from a hand by the pauses between keys, through a filter on the whole
 * application. A press passes it twice: at the window it is timed and added to `code_`, then at
 * the widget the old value is noted before the key can change it. When a quick run with enough
 * digits ends in Enter, it is left to a field for codes, moved to the field tied to a list, or
 * undone with a message.
 */
#include "ui/forms/reader_keys.h"

#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/touch/keypad.h"

#include <QApplication>
#include <QMetaProperty>
#include <QTextEdit>

namespace {

constexpr quint64 longestPause = 50; // milliseconds between two keys of a reader
constexpr int fewestDigits = 6;
constexpr const char *readerHint = "readerHint", *codeField = "codeField";

// A TextEdit answers for itself, before the general test for line edits. Buttons and lists take no
// codes.
bool TakesCodes(const QWidget &field)
{
    if (const auto *text = dynamic_cast<const TextEdit *>(&field)) return text->TakesCodes() && !text->isReadOnly();
    if (const auto *memo = dynamic_cast<const MemoEdit *>(&field)) return memo->TakesCodes();
    if (const auto *line = qobject_cast<const QLineEdit *>(&field))
        return !line->isReadOnly() && !Keypad::TakesNumbers(field);
    return qobject_cast<const QPlainTextEdit *>(&field) || qobject_cast<const QTextEdit *>(&field);
}

QString Hint()
{
    QWidgetList windows = QApplication::topLevelWidgets();
    if (QWidget *open = QApplication::activeModalWidget()) windows.prepend(open); // it knows best
    for (const QWidget *window : windows)
        if (const QString hint = window->property(readerHint).toString(); window->isVisible() && !hint.isEmpty())
            return "<br>" + hint;
    return {};
}

} // namespace

ReaderKeys &ReaderKeys::Watch()
{
    static auto *theOne = new ReaderKeys; // belongs to the application
    return *theOne;
}

ReaderKeys::ReaderKeys() : QObject(qApp) { qApp->installEventFilter(this); }

// Each key comes to the window first, then to the widget that has the focus.
// What counts is when it was pressed: keys that wait behind a slow server arrive together. One without a time is a
// hand's.
bool ReaderKeys::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return false;
    if (watched->isWidgetType()) {
        Remember(static_cast<QWidget &>(*watched));
        return false;
    }
    const auto &press = static_cast<const QKeyEvent &>(*event);
    // Times are unsigned, so a press with time 0 gives a huge pause and starts a new run. Presses
    // at 1000 and 1050 belong together, at 1000 and 1051 not. A held key repeats fast too, but
    // counts as a hand's.
    const bool isQuick = latest_ > 0 && press.timestamp() - latest_ <= longestPause && !press.isAutoRepeat();
    latest_ = press.timestamp();
    if (!isQuick) {
        code_.clear();
        touched_.clear();
    }
    if (const QString text = press.text(); !text.isEmpty() && text.front().isPrint()) code_ += text;
    const auto digits = std::ranges::count_if(code_, [](QChar sign) { return sign.isDigit(); });
    // Enter goes its usual way after five digits, or after a longer pause, which has just emptied
    // the code.
    if (!IsEnter(press.key()) || digits < fewestDigits) return false;

    const QWidget *open = QApplication::activePopupWidget(), *field = open ? open : QApplication::focusWidget();
    if (field && TakesCodes(*field)) {
        code_.clear();
        return false;
    }
    if (auto *reading = field ? field->property(codeField).value<QPointer<QLineEdit>>().data() : nullptr) {
        reading->setFocus(); // also for the Enter
        reading->selectAll();
        // The Enter isn't held back: it follows to this field and finds the code there.
        reading->insert(std::exchange(code_, {}));
        return false;
    }
    TakeBack();
    Tell();
    return true;
}

// Must run before the widget handles the key. The first key of a run stores the value; later ones
// find the field known.
void ReaderKeys::Remember(QWidget &field)
{
    const QMetaProperty value = field.metaObject()->userProperty();
    const bool isKnown = std::ranges::any_of(touched_, [&](const Touched &one) { return one.field == &field; });
    if (isKnown || !value.isValid() || TakesCodes(field)) return;
    const auto *line = qobject_cast<QLineEdit *>(&field);
    touched_.push_back({&field, value.read(&field), line && line->hasSelectedText()});
}

void ReaderKeys::TakeBack()
{
    for (const auto &[field, value, wasSelected] : std::exchange(touched_, {})) {
        if (!field) continue;
        const QMetaProperty shown = field->metaObject()->userProperty();
        // Where nothing changed, nothing is written, so no signals are sent.
        if (shown.read(field) != value) shown.write(field, value);
        // `wasSelected` is true for line edits only, so the cast holds.
        if (wasSelected) static_cast<QLineEdit &>(*field).selectAll();
    }
}

void ReaderKeys::Tell()
{
    if (std::exchange(isTelling_, true)) return; // the next card, before anybody has read it
    // Queued, so the box opens after the filter has dealt with the Enter, not inside it.
    QMetaObject::invokeMethod(
        this,
        [this] {
            ShowMessageBox("这里不能刷卡或扫码，刚才读到的号码没有使用。" + Hint());
            isTelling_ = false;
        },
        Qt::QueuedConnection);
}

void ReadCodesInto(QLineEdit &field, QWidget &list)
{
    list.setProperty(codeField, QVariant::fromValue(QPointer<QLineEdit>(&field)));
}

void SetReaderHint(QWidget &window, const QString &hint) { window.setProperty(readerHint, hint); }
