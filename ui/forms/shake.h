#pragma once

#include <functional>

class QWidget;

// Shakes its head at a wrong password. It returns at once; `then` follows when the widget stands still again.
void Shake(QWidget &widget, std::function<void()> then);
