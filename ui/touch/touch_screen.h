#pragma once

#include <memory>

class QObject;

// Is the program worked with fingers? Then lists have high rows and page buttons, and dialogs bring their keys.
bool IsTouchScreen();

// The switch, for as long as this object lives. With it come the larger look, the long press, the keyboard on the
// screen and the guard against stray taps.
class TouchScreen {
public:
    TouchScreen();
    ~TouchScreen();

private:
    std::unique_ptr<QObject> longPress_, keyboard_, tapGuard_;
};

// The windows for fingers are made for 1024 × 768; on a larger screen all of them grow alike. Before the first one is
// made.
void GrowWithScreen();
