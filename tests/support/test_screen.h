#pragma once

#include <QSize>

class QPoint;
class QWindow;

// The screen that the tests play on. A test program for another one sets it before main() begins.
inline constinit QSize testScreen{1366, 768};

// Where a test has set it, it takes the place of the left mouse button.
inline void (*touchTestScreen)(QWindow &window, const QPoint &place, int times) = nullptr;
