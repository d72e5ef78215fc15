#include "ui/forms/closing_key.h"

#include <QApplication>
#include <QKeyEvent>

ClosingKey &ClosingKey::Watch()
{
    static auto *theOne = new ClosingKey; // belongs to the application
    return *theOne;
}

ClosingKey::ClosingKey() : QObject(qApp) { qApp->installEventFilter(this); }

void ClosingKey::IgnoreLastKey()
{
    ignoredKey_ = lastKey_;
    sinceThen_.start();
}

bool ClosingKey::eventFilter(QObject *, QEvent *event)
{
    if (event->type() == QEvent::MouseButtonPress) lastKey_ = 0;
    if (event->type() != QEvent::KeyPress && event->type() != QEvent::ShortcutOverride) return false;

    const auto *press = static_cast<QKeyEvent *>(event);
    if (ignoredKey_ && press->key() == ignoredKey_ && (press->isAutoRepeat() || sinceThen_.elapsed() < pause_)) {
        event->accept(); // so that no shortcut takes it either
        return true;
    }
    ignoredKey_ = 0;
    lastKey_ = press->key();
    return false;
}
