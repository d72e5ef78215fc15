/*
 * Brings up a keyboard window when a finger taps a field that can be typed in and has no keys of
 * its own. A filter on the whole program sees the tap and leaves it to the field first; Offer then
 * opens the field's drop-down list or builds the keys. PutAway ends them when the field loses the
 * focus, a real key is pressed or a press lands outside them.
 */
#include "ui/touch/screen_keyboard.h"

#include "ui/touch/keypad.h"

#include <QAbstractScrollArea>
#include <QApplication>
#include <QComboBox>
#include <QFrame>
#include <QMouseEvent>
#include <QScreen>
#include <QStyle>
#include <QTimer>
#include <QVBoxLayout>

namespace {

constexpr int margin = 8;
constexpr int belowFinger = 44; // so much of the field stays in sight

// The field that a tap on this widget means, if something can be typed there.
QWidget *FieldOf(QObject &tapped)
{
    auto *field = qobject_cast<QWidget *>(&tapped);
    // A tap in a scrolling text arrives at its viewport, but the area around it has the focus and
    // the properties.
    if (auto *area = qobject_cast<QAbstractScrollArea *>(tapped.parent()); area && area->viewport() == field)
        field = area;
    const bool takesText = field && (field->inherits("QLineEdit") || field->inherits("QTextEdit") ||
                                     field->inherits("QPlainTextEdit"));
    return takesText && !field->property("readOnly").toBool() ? field : nullptr;
}

} // namespace

ScreenKeyboard::ScreenKeyboard()
{
    qApp->installEventFilter(this);
    connect(qApp, &QApplication::focusChanged, this, [this] {
        if (!field_ || !field_->hasFocus()) PutAway();
    });
}

bool ScreenKeyboard::eventFilter(QObject *watched, QEvent *event)
{
    // Only what comes from the window system counts. The key events that Keypad sends aren't
    // spontaneous, else each typed letter would put the keys away.
    if (!event->spontaneous() || !watched->isWidgetType()) return false;
    if (event->type() == QEvent::KeyPress) PutAway();
    if (event->type() == QEvent::MouseButtonPress && static_cast<QWidget *>(watched)->window() != keys_) PutAway();
    if (event->type() != QEvent::MouseButtonRelease) return false;
    const int fingerY = static_cast<QMouseEvent *>(event)->globalPosition().toPoint().y();
    if (QWidget *field = FieldOf(*watched); field && !Keypad::Serves(*field))
        QTimer::singleShot(0, field,
                           [=, self = QPointer(this)] { // the field may answer the tap with something of its own
                               // The timer is dropped with the field, but not with this object,
                               // hence the pointer.
                               if (self) self->Offer(*field, fingerY);
                           });
    return false;
}

void ScreenKeyboard::Offer(QWidget &field, int fingerY)
{
    const QWidget *modal = QApplication::activeModalWidget();
    if (keys_ || !field.hasFocus() || (modal && modal != field.window()) || QApplication::activePopupWidget()) return;
    if (ShowList(field)) return;
    field_ = &field;
    if (auto *line = qobject_cast<QLineEdit *>(&field); line && Keypad::TakesNumbers(field))
        line->selectAll(); // to be typed anew
    keys_ = new QFrame(field.window(), Qt::ToolTip | Qt::WindowDoesNotAcceptFocus);
    keys_->setObjectName("screenKeyboard");
    keys_->setProperty("role", "popup");
    auto *keypad = new Keypad(Keypad::Text, &field);
    keypad->onPutAway = [this] { PutAway(); };
    auto *content = new QVBoxLayout(keys_);
    content->setContentsMargins(margin, margin, margin, margin);
    content->addWidget(keypad);

    keys_->ensurePolished();
    const QRect screen = field.screen()->geometry();
    const QSize size = keys_->sizeHint();
    // On a screen whose bottom is 1079, keys 320 high fit below a finger at 700, as 700 + 44 + 320
    // = 1064. At 740 it would be 1104, so they go to the top.
    const bool fitsBelow = fingerY + belowFinger + size.height() <= screen.bottom();
    keys_->setGeometry(QStyle::alignedRect(
        Qt::LeftToRight, Qt::AlignHCenter | (fitsBelow ? Qt::AlignBottom : Qt::AlignTop), size, screen));
    keys_->show();
}

bool ScreenKeyboard::ShowList(const QWidget &field)
{
    auto *list = qobject_cast<QComboBox *>(field.parentWidget());
    if (!list || list->count() == 0) return false;
    // The first tap opens the list. If the text still matches no entry at the next one, false lets
    // Offer bring the keys; a matching text opens the list again.
    const bool wasShown = listed_ == list, hasChosen = list->findText(list->currentText()) >= 0;
    listed_ = list;
    if (wasShown && !hasChosen) return false;
    list->showPopup();
    return true;
}

void ScreenKeyboard::PutAway()
{
    if (!keys_) return;
    // Emptied before hiding, so that a call that comes back here meanwhile finds nothing to do.
    QWidget *keys = std::exchange(keys_, nullptr);
    keys->hide();
    keys->deleteLater(); // one of its keys may be at work
}
