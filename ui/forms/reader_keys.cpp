#include "ui/forms/reader_keys.h"

#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"
#include "ui/touch/keypad.h"

#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QMetaProperty>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QTextEdit>

namespace {

constexpr quint64 longestPause = 50; // milliseconds between two keys of a reader
constexpr int fewestDigits = 6;
constexpr const char *readerHint = "readerHint";

// It is typed into the same kind of field as a code or a search: only the caption tells them apart.
bool IsForNotes(const QWidget &field)
{
    static const QRegularExpression notes("备.*注|说明|描述|要求|原因|姓名|客户名称|物料名称|菜品名称");
    const auto captions = field.window()->findChildren<QLabel *>();
    return std::ranges::any_of(
        captions, [&](const QLabel *caption) { return caption->buddy() == &field && caption->text().contains(notes); });
}

bool TakesCodes(const QWidget &field)
{
    if (const auto *line = qobject_cast<const QLineEdit *>(&field))
        return !line->isReadOnly() && !Keypad::TakesNumbers(field) && !IsForNotes(field);
    if (qobject_cast<const QPlainTextEdit *>(&field)) return !IsForNotes(field);
    return qobject_cast<const QTextEdit *>(&field);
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
    const bool isQuick = latest_ > 0 && press.timestamp() - latest_ <= longestPause && !press.isAutoRepeat();
    latest_ = press.timestamp();
    if (!isQuick) {
        digits_ = 0;
        touched_.clear();
    }
    if (press.text().size() == 1 && press.text().front().isDigit()) ++digits_;
    if (!IsEnter(press.key()) || digits_ < fewestDigits) return false;

    const QWidget *open = QApplication::activePopupWidget(), *field = open ? open : QApplication::focusWidget();
    if (field && TakesCodes(*field)) {
        digits_ = 0;
        return false;
    }
    TakeBack();
    Tell();
    return true;
}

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
        if (shown.read(field) != value) shown.write(field, value);
        if (wasSelected) static_cast<QLineEdit &>(*field).selectAll();
    }
}

void ReaderKeys::Tell()
{
    if (std::exchange(isTelling_, true)) return; // the next card, before anybody has read it
    QMetaObject::invokeMethod(
        this,
        [this] {
            ShowMessageBox("这里不能刷卡或扫码，刚才读到的号码没有使用。" + Hint());
            isTelling_ = false;
        },
        Qt::QueuedConnection);
}

void SetReaderHint(QWidget &window, const QString &hint) { window.setProperty(readerHint, hint); }
