#pragma once

#include <memory>

class QObject;

// Is the program worked with fingers? Then lists have high rows and page buttons, and dialogs bring their keys.
bool IsTouchScreen();

// The switch, for as long as this object lives; with it come the larger look, the long press and the guard against stray taps.
class TouchScreen {
public:
    explicit TouchScreen(bool on = true); // off: for a window that only fits the screen in its desktop size
    ~TouchScreen();

private:
    bool before_;
    std::unique_ptr<QObject> longPress_, tapGuard_;
};
