#pragma once

#include <QKeyEvent>

// There are two: one beside the letters, one on the number pad.
inline bool IsEnter(int key) { return key == Qt::Key_Return || key == Qt::Key_Enter; }
inline bool IsEnterPress(const QEvent &event)
{
    return event.type() == QEvent::KeyPress && IsEnter(static_cast<const QKeyEvent &>(event).key());
}
