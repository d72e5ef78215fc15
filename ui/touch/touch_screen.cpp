#include "ui/touch/touch_screen.h"

#include "ui/theme/theme.h"
#include "ui/touch/long_press.h"
#include "ui/touch/tap_guard.h"

namespace {

bool isTouchScreen = false;

void Switch(bool on)
{
    if (std::exchange(isTouchScreen, on) != on) ApplyTouchLook(on);
}

} // namespace

bool IsTouchScreen() { return isTouchScreen; }

TouchScreen::TouchScreen(bool on) : before_(isTouchScreen)
{
    if (on && !before_) {
        longPress_ = std::make_unique<LongPress>();
        tapGuard_ = std::make_unique<TapGuard>();
    }
    Switch(on);
}

TouchScreen::~TouchScreen() { Switch(before_); }
