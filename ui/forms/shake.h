#pragma once

#include <functional>

class QWidget;

// Shakes the widget from side to side, after a wrong password. It returns at once; `then` follows when the widget
// stands still again.
void Shake(QWidget &widget, std::function<void()> then);
