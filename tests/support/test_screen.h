#pragma once

#include <QSize>

// The screen that the tests play on. A test program for another one sets it before main() begins.
inline constinit QSize testScreen{1366, 768};
