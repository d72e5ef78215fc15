/*
 * Animates the widget's position in small swings that end where they began.
 */
#include "ui/forms/shake.h"

#include <QPropertyAnimation>

void Shake(QWidget &widget, std::function<void()> then)
{
    constexpr int swings = 5, swing = 140;
    constexpr QPoint reach(3, 0);
    auto *shake = new QPropertyAnimation(&widget, "pos", &widget);
    shake->setDuration(swings * swing);
    shake->setStartValue(widget.pos());
    for (int i = 0; i < swings; ++i) {
        // Of 700 ms, 0.1 is 3 pixels to the left and 0.2 is home again, and so on to 1.0.
        shake->setKeyValueAt((i + 0.5) / swings, widget.pos() - reach);
        shake->setKeyValueAt((i + 1.0) / swings, widget.pos());
    }
    // Tied to the widget: if that goes first, `then` isn't called.
    QObject::connect(shake, &QPropertyAnimation::finished, &widget, std::move(then));
    shake->start(QAbstractAnimation::DeleteWhenStopped);
}
